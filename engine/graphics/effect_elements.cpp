#include <pugixml.hpp>

#include "engine/graphics/particles.h"
#include "engine/graphics/rig.h"
#include "engine/scene/templates.h"

// The scene elements for particles, trails and virtual cameras. Attributes are named after the fields.
//
//   <particles texture="smoke" rate="20" lifetime="2" color="#808080" colorEnd="1 1 1 0" growth="3"/>
//   <trail width="0.2" seconds="4" onGround="true"/>
//   <virtualcamera priority="12" fieldOfView="40" lookAt="Runner"> <point at="0 1 0"/> </virtualcamera>
//   <camerarig blendSeconds="1"> <blend from="Intro" to="Orbit" seconds="0.5" ease="linear"/> </camerarig>
//   <cutscene duration="5"> <virtualcamera start="0" pathFrom="0" pathTo="2"/> </cutscene>
namespace engine {
namespace {
class Reader {
 public:
  explicit Reader(const pugi::xml_node& node) : node(node) {}
  template <class T>
  Reader& operator()(const char* name, T& field) {
    if (auto attribute = node.attribute(name)) field = Value(attribute.value()).As<T>();
    return *this;
  }

 private:
  const pugi::xml_node& node;
};

CameraRig::Style StyleOf(const pugi::xml_node& node) {
  std::string style = node.attribute("ease").value();
  return style == "cut" ? CameraRig::kCut : style == "linear" ? CameraRig::kLinear : CameraRig::kEaseInOut;
}

void BuildParticles(Object& object, const pugi::xml_node& node) {
  auto& p = object.Add<Particles>();
  std::vector<std::string> colors;
  Reader{node}("texture", p.texture)("rate", p.rate)("lifetime", p.lifetime)("speed", p.speed)(
      "spread", p.spread)("spokes", p.spokes)("rateOverDistance", p.rateOverDistance)("size", p.size)(
      "growth", p.growth)("color", p.color)("colorEnd", p.colorEnd)("colors", colors)("gravity", p.gravity)(
      "wind", p.wind)("drag", p.drag)("spin", p.spin)("variation", p.variation)("inherit", p.inherit)(
      "stretch", p.stretch)("fadeIn", p.fadeIn)("tumble", p.tumble)("bounce", p.bounce)("box", p.box)(
      "burst", p.burst)("limit", p.limit)("delay", p.delay)("duration", p.duration)("additive", p.additive)(
      "playOnStart", p.playOnStart)("worldSpace", p.worldSpace)("destroyWhenDone", p.destroyWhenDone)(
      "prewarm", p.prewarm)("lit", p.lit)("onCanvas", p.onCanvas);
  for (auto& color : colors) p.colors.push_back(Value(color).As<Color>());
}

void BuildTrail(Object& object, const pugi::xml_node& node) {
  auto& t = object.Add<Trail>();
  Reader{node}("width", t.width)("seconds", t.seconds)("step", t.step)("color", t.color)(
      "colorEnd", t.colorEnd)("texture", t.texture)("emitting", t.emitting)("onGround", t.onGround)(
      "additive", t.additive);
}

void BuildVirtualCamera(Object& object, const pugi::xml_node& node) {
  auto& c = object.Add<VirtualCamera>();
  if (auto scene = object.GetInParents<Cutscene>()) {
    c.blendSeconds = 0;
    Cutscene::Shot shot{0, c};
    Reader{node}("start", shot.start)("pathFrom", shot.pathFrom)("pathTo", shot.pathTo);
    c.pathPosition = shot.pathFrom;
    scene->shots.push_back(shot);
    scene->Stop();
  }
  Reader{node}("priority", c.priority)("fieldOfView", c.fieldOfView)("follow", c.followName)(
      "lookAt", c.lookAtName)("followOffset", c.followOffset)("followInTargetSpace", c.followInTargetSpace)(
      "followDamping", c.followDamping)("lookOffset", c.lookOffset)("lookDamping", c.lookDamping)(
      "dutch", c.dutch)("shakeAmplitude", c.shakeAmplitude)("shakeFrequency", c.shakeFrequency)(
      "pathPosition", c.pathPosition)("pathOffset", c.pathOffset)("blendSeconds", c.blendSeconds);
  for (auto point : node.children("point")) {
    if (!c.path) c.path = std::make_shared<std::vector<Vec3>>();
    c.path->push_back(Value(point.attribute("at").value()).As<Vec3>());
  }
}

void BuildCameraRig(Object& object, const pugi::xml_node& node) {
  auto& rig = object.Add<CameraRig>();
  Reader{node}("blendSeconds", rig.blendSeconds)("halfWidth", rig.halfWidth)("ceiling", rig.ceiling);
  rig.style = StyleOf(node);
  for (auto child : node.children("blend")) {
    CameraRig::Blend blend;
    Reader{child}("from", blend.from)("to", blend.to)("seconds", blend.seconds);
    blend.style = StyleOf(child);
    rig.blends.push_back(blend);
  }
}

void BuildCutscene(Object& object, const pugi::xml_node& node) {
  auto& scene = object.Add<Cutscene>();
  Reader{node}("duration", scene.duration)("unscaled", scene.unscaled)("playOnStart", scene.playOnStart);
}

[[maybe_unused]] const int effectElements = [] {
  Elements::Teach("particles", BuildParticles);
  Elements::Teach("trail", BuildTrail);
  Elements::Teach("virtualcamera", BuildVirtualCamera);
  Elements::Teach("camerarig", BuildCameraRig);
  Elements::Teach("cutscene", BuildCutscene);
  Elements::Teach("point", {});
  Elements::Teach("blend", {});
  return 0;
}();
}  // namespace
}  // namespace engine
