/*
 * Most classes here tie one button to one operation in Started; a press then flips a live setting
 * of the renderer or of components in the scene, and a second press flips it back. Labels are
 * written from the state after the change. Sliders work differently: they scale a value remembered
 * at the start. The last classes handle panels, a camera on a track, parts of the car and the
 * numbers of the screen effects, looking their targets up when they are needed.
 */
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "engine/core/world.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderables.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/rig.h"
#include "engine/ui/widgets.h"
#include "game/car/cars_in_play.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/presentation/quality/my_adaptive_quality_script.h"
#include "game/state/gms.h"

// Buttons and sliders that switch parts of the picture off and on, to see what each of them costs. The scene
// RenderGallery has them all.
namespace game {
namespace {
using namespace engine;
using Words = std::vector<std::string>;

// Takes over the button on its object.
class RenderSwitch : public Behaviour {
 protected:
  // Self must be the real type of this object, because the cast is unchecked. Derived classes call
  // this from Started, and their object must carry a Button.
  template <class Self>
  void Bind(void (Self::*operation)()) {
    auto& clicked = object().Get<Button>()->clicked;
    // Drops whatever the button did before, so that a press runs nothing but the new operation.
    clicked.Clear();
    clicked.Add([this, operation] { (static_cast<Self*>(this)->*operation)(); });
  }
  void Label(const std::string& text) { object().GetInChildren<Text>()->text = text; }
  void Label(const std::string& name, bool isOn) { Label(name + (isOn ? " On" : " Off")); }
};

// Returns a part of the player's car or, in a gallery, of the car on show.
Ref<Object> PartOfCar(const std::string& path) {
  // Once there is a player's car, its answer stands, even if the path leads nowhere; the car on
  // show isn't tried.
  if (auto car = PlayerCar()) return car->Find(path);
  auto body = Object::FindByName("CarBodyWithWheels");
  // The search starts at the parent of the body, so a path beginning with "CarBodyWithWheels/"
  // fits both kinds of car.
  return body ? body->Parent()->Find(path) : nullptr;
}

template <class T>
void FlipAll() {
  // Each component is inverted rather than set, so in a mixed scene those that were off come on.
  for (auto* component : T::All()) component->enabled = !component->enabled;
}

// Lists a renderer once for each of the words that the name of its first material contains.
std::vector<Ref<MeshRenderer>> RenderersWith(const Words& words) {
  // With the words "Car" and "Paint", a material named "CarPaint" puts its renderer in the list
  // twice, and flipping it twice leaves it as it was. Words should therefore not overlap within
  // one name.
  std::vector<Ref<MeshRenderer>> found;
  for (auto* renderer : MeshRenderer::All())
    for (auto& word : words)
      if (!renderer->materials.empty() && renderer->materials[0]->name.find(word) != std::string::npos)
        found.push_back(renderer);
  return found;
}

class RendererSwitch : public RenderSwitch {
 protected:
  void Flip(const Words& words) {
    // The renderers are searched for again at each press, so ones added since the last press are
    // included.
    if (selectedToggle == 0) {
      for (auto& renderer : RenderersWith(words)) renderer->enabled = !renderer->enabled;
      return;
    }
    // The objects are gathered at the first press and kept, so later presses act on the same ones
    // whatever their materials have become. A first search that finds nothing isn't repeated
    // either.
    if (!std::exchange(isCollected, true))
      for (auto& renderer : RenderersWith(words)) objects.push_back(renderer->object());
    // An object may have been destroyed since the list was made.
    for (auto& listed : objects)
      if (listed) listed->SetActive(!listed->activeSelf());
  }

 private:
  Setting<int> selectedToggle{this, "selectedToggle"};  // 0 switches the renderers, 1 their objects
  std::vector<Ref<Object>> objects;
  bool isCollected = false;
};

struct ToggleAllRenderers : RendererSwitch {
  void Started() override { Bind(&ToggleAllRenderers::ToggleAll); }
  void ToggleAll() { Flip({""}); }
};
BEHAVIOUR(ToggleAllRenderers)

struct ToggleRenderers : RendererSwitch {
  void Started() override { Bind(&ToggleRenderers::ToggleRenderer); }
  void ToggleRenderer() { Flip(nameContains); }
  Setting<Words> nameContains{this, "nameContains"};  // Toggle all materials containing words.
};
BEHAVIOUR(ToggleRenderers)

struct ToggleAntialiasing : RenderSwitch {
  void Started() override { Bind(&ToggleAntialiasing::ToggleAlias); }
  // The compound assignment yields the new value, so the label tells the state after the press.
  void ToggleAlias() { Label("Alias", ScreenEffects::antialiasing ^= true); }
};
BEHAVIOUR(ToggleAntialiasing)

struct ToggleBloom : RenderSwitch {
  void Started() override { Bind(&ToggleBloom::ToggleBlooms); }
  void ToggleBlooms() {
    // The strength and the stored zero change places. With a bloom of 0.8, the first press leaves
    // 0 and puts 0.8 aside, and the second brings 0.8 back. A scene that starts without bloom
    // stays at "Off".
    std::swap(ScreenEffects::bloom, putAside);
    Label("Bloom", ScreenEffects::bloom > 0);
  }
  float putAside = 0;
};
BEHAVIOUR(ToggleBloom)

struct ToggleBlur : RenderSwitch {
  void Started() override { Bind(&ToggleBlur::ToggleBlurs); }
  void ToggleBlurs() { Label("Blur", MyPostProcessScript::inst->blur->active ^= true); }
};
BEHAVIOUR(ToggleBlur)

struct ToggleToneMapping : RenderSwitch {
  void Started() override { Bind(&ToggleToneMapping::ToggleTone); }
  void ToggleTone() { Label("Tone", ScreenEffects::colorGrading ^= true); }
};
BEHAVIOUR(ToggleToneMapping)

struct ToggleToneMode : RenderSwitch {
  static bool IsNeutral() { return ScreenEffects::tonemapper == ScreenEffects::kNeutral; }
  // The label names a mode instead of on or off, so it is written once before the first press.
  void Started() override {
    Bind(&ToggleToneMode::ToneMode);
    Show();
  }
  void ToneMode() {
    // Anything but neutral, not just ACES, switches to neutral.
    ScreenEffects::tonemapper = IsNeutral() ? ScreenEffects::kAces : ScreenEffects::kNeutral;
    Show();
  }
  void Show() { Label(IsNeutral() ? "Neutral" : "ACES"); }
};
BEHAVIOUR(ToggleToneMode)

struct ToggleVignette : RenderSwitch {
  void Started() override { Bind(&ToggleVignette::ToggleVignettes); }
  void ToggleVignettes() { Label("Vignette", MyPostProcessScript::inst->vignette->active ^= true); }
};
BEHAVIOUR(ToggleVignette)

struct ToggleFlares : RenderSwitch {
  void Started() override { Bind(&ToggleFlares::ToggleFlare); }
  // The flare components and the camera's own switch are flipped together, so they stay in step if
  // they started that way.
  void ToggleFlare() {
    FlipAll<Flare>();
    GMS::myMainCamera->flares ^= true;
  }
};
BEHAVIOUR(ToggleFlares)

struct ToggleLights : RenderSwitch {
  void Started() override { Bind(&ToggleLights::ToggleLight); }
  void ToggleLight() { FlipAll<Light>(); }
};
BEHAVIOUR(ToggleLights)

struct ToggleParticles : RenderSwitch {
  void Started() override { Bind(&ToggleParticles::ToggleParticle); }
  void ToggleParticle() {
    for (auto& particles : World::FindAll<Particles>()) particles->SetEnabled(!particles->IsEnabled());
  }
};
BEHAVIOUR(ToggleParticles)

// What is projected onto the road here are the cars' contact shadows and the light of their lamps.
struct ToggleProjectors : RenderSwitch {
  void Started() override { Bind(&ToggleProjectors::ToggleProjector); }
  // Climbs from each renderer's own object through its parents. The renderer is flipped for each
  // ancestor of that name, so two of them nested would cancel out.
  void ToggleProjector() {
    for (auto* renderer : MeshRenderer::All())
      for (auto* above = &renderer->object(); above; above = above->Parent())
        if (above->name == "StayOnGround") renderer->enabled ^= true;
  }
};
BEHAVIOUR(ToggleProjectors)

// Opens or closes a group of objects. Opening one closes the groups of all others, as with radio buttons.
struct ToggleSetActive : RenderSwitch {
  // Shared by all objects of this type, which is how one button reaches the groups of the others.
  inline static Event<> Inactivate;
  WiredList<Object> obj{this, "obj"};
  // Register deactivation event, obj will be deactivated by other ui buttons with same script.
  Setting<bool> registerEvent{this, "registerEvent", true};
  int listener = 0;

  void Started() override { Bind(&ToggleSetActive::ToggleAcitve); }
  // The listener captures this object, so it is held just while the component is enabled. A group
  // whose button is disabled isn't closed by the others.
  void Enabled() override {
    listener = Inactivate.Add([this] { Deactivate(); });
  }
  void Disabled() override { Inactivate.Remove(listener); }
  void Deactivate() {
    // Without registerEvent a group stays open when another opens, though opening it still closes
    // the others.
    if (registerEvent) Show(false);
  }
  void ToggleAcitve() {
    // The first object speaks for the whole group, so the list can't be empty. The state is read
    // before the event, which reaches this object too and may close its group. Showing must come
    // after the event, or the group would close itself at once.
    bool wasOpen = obj[0]->activeSelf();
    if (!wasOpen) Inactivate.Raise();
    Show(!wasOpen);
  }
  void Show(bool isShown) {
    for (auto& one : obj) one->SetActive(isShown);
  }
};
BEHAVIOUR(ToggleSetActive)

struct ChangeShaders : RenderSwitch {
  Setting<Words> nameContains{this, "nameContains"}, shaderPaths{this, "shaderPaths"};
  size_t shaderPathIndex = 0;
  std::string shaderName;

  void Started() override { Bind(&ChangeShaders::ChangeShader); }
  void ChangeShader() {
    // The shader is set on the material itself, so other renderers that share the material change
    // as well.
    for (auto& renderer : RenderersWith(nameContains))
      renderer->materials[0]->shader = shaderName = shaderPaths->at(shaderPathIndex);
    // With two paths, presses use 0, 1, 0 and so on. The index moves on even if no renderer
    // matched, and the list needs at least one path.
    shaderPathIndex = (shaderPathIndex + 1) % shaderPaths->size();
    // A path such as "Mobile/Diffuse" gives the label "Diffuse". The name is empty until a
    // renderer has matched, and the label is then left alone.
    if (!shaderName.empty()) Label(Split(shaderName, '/').back());
  }
};
BEHAVIOUR(ChangeShaders)

struct ChangeFarClipPlane : Behaviour {
  float farPlane = 0;
  void Started() override { farPlane = GMS::myMainCamera->farPlane; }
  // Scales the distance remembered at the start, not the current one, so moves of the slider don't
  // add up: from 1000, a value of 0.5 gives 500 and 1 gives 1000 again.
  void ValueChange(float value) { GMS::myMainCamera->farPlane = farPlane * value; }
};
BEHAVIOUR(ChangeFarClipPlane, ValueChange)

struct ChangeScreenResolution : Behaviour {
  float scale = 1;
  void Started() override { scale = Renderer::ResolutionScale(); }
  void ValueChange(float value) {
    Renderer::SetFullScreen(true);
    // Like the far plane, this is relative to the scale at the start.
    Renderer::SetResolutionScale(scale * value);
  }
};
BEHAVIOUR(ChangeScreenResolution, ValueChange)

// Shows one panel at a time: press="ChangeTo(NameOfThePanel)".
struct ChangePanel : Behaviour {
  inline static Ref<ChangePanel> inst;
  Wired<Object> mainMenuPanel1{this, "mainMenuPanel1"};
  Ref<Object> currentPanel;

  void Started() override {
    currentPanel = mainMenuPanel1;
    inst = this;
  }
  void ChangeTo(const std::string& newPanel) {
    // Hiding comes first, so choosing the panel that is already open leaves it shown. The name
    // must belong to an object that can be found near this one.
    currentPanel->SetActive(false);
    currentPanel = FindNear(object(), newPanel);
    currentPanel->SetActive(true);
  }
};
BEHAVIOUR(ChangePanel, ChangeTo)

// Takes a camera along its track beside the car, and has some more switches.
struct TestMotionBlur : Behaviour {
  Wired<VirtualCamera> dollyCamera{this, "dollyCamera"};
  Wired<Text> lodText{this, "ShaderLODCountText"}, qualityText{this, "qualityText"};
  int shaderLod = Renderer::kStandard, level = 0;

  void Frame() override {
    object().localPosition += object().Forward() * (Clock::deltaTime * Clock::deltaTime * 0.5f);
    Log::Info("Track maximum = " + Decimals(dollyCamera->PathMaximum(), 0));
  }
  void LateFrame() override {
    if (auto center = Object::FindByName("CarCenter"))
      dollyCamera->pathPosition = center->Position().z / 1000 * 20;
  }
  void UpShaderLOD() { SetShaderLod(shaderLod + 1); }
  void DownShaderLOD() { SetShaderLod(shaderLod - 1); }
  void SetShaderLod(int lod) {
    // The number is kept and shown as asked for, while the renderer gets it clamped. Two presses
    // up from kStandard change the label but not the tier, and it takes three presses down to
    // reach the next lower tier.
    shaderLod = lod;
    Renderer::SetShaderTier(
        Renderer::ShaderTier(std::clamp<int>(lod, Renderer::kDiffuse, Renderer::kStandard)));
    lodText->text = std::to_string(lod);
  }
  static Ref<Object> CarLights() { return PartOfCar("StayOnGround/CarLights"); }
  void ToggleCarLights() {
    if (auto lights = CarLights()) lights->SetActive(!lights->activeSelf());
  }
  void DestroyCarLights() {
    // After this the lookup finds nothing on that car, so further presses do nothing.
    if (auto lights = CarLights()) lights->Destroy();
  }
  // The shaders map the high range of light to the screen themselves, so this is their tone curve.
  void ToggleHdr() { ScreenEffects::colorGrading ^= true; }
  void IncreaseQuality() {
    static constexpr const char* kNames[] = {"No Effect", "Post", "Bloom", "Full effect"};
    // The count starts at 0, so the first press shows "Post" and the fourth wraps round to "No
    // Effect". The 4 must match the number of names.
    level = (level + 1) % 4;
    qualityText->text = kNames[level];
  }
};
BEHAVIOUR(TestMotionBlur, UpShaderLOD, DownShaderLOD, ToggleCarLights, DestroyCarLights, ToggleHdr,
          IncreaseQuality)

// Hides and shows the parts of the car in the hub.
struct TestAndroidRenderers : Behaviour {
  void Started() override {
    // Outside the hub the buttons are left without these operations unless the setting asks for
    // them.
    if (!GMS::playerHome && !everywhere) return;
    using Self = TestAndroidRenderers;
    const std::pair<const char*, void (Self::*)()> buttons[] = {{"CarBodyButton", &Self::ToggleCarBody},
                                                                {"TexturedButton", &Self::ToggleTextured},
                                                                {"StandardButton", &Self::ToggleStandard},
                                                                {"ChromeButton", &Self::ToggleChrome},
                                                                {"GlassButton", &Self::ToggleGlass}};
    for (auto& button : buttons)
      FindNear(object(), button.first)->Get<Button>()->clicked.Add([this, toggle = button.second] {
        (this->*toggle)();
      });
  }
  static Ref<MeshRenderer> Part(const std::string& child) {
    auto part = PartOfCar("CarBodyWithWheels/CarBody" + child);
    return part ? part->Get<MeshRenderer>() : nullptr;
  }
  static void Flip(const std::string& child) {
    if (auto part = Part(child)) part->enabled ^= true;
  }
  void ToggleCarBody() { Flip(""); }
  void ToggleTextured() { Flip("/Textured"); }
  void ToggleStandard() { Flip("/Standard"); }
  void ToggleChrome() { Flip("/Chrome"); }
  // The glass is one material of the standard part; a part without a material isn't drawn.
  void ToggleGlass() {
    auto part = Part("/Standard");
    // Parts of the mesh and materials share their index. The first press moves the glass into
    // hiddenGlass and leaves null in its place; the second swaps it back. One stored pointer is
    // enough for a single glass part.
    for (size_t i = 0; part && i < part->mesh->parts.size(); ++i)
      if (part->mesh->parts[i].material == "glass") std::swap(part->materials[i], hiddenGlass);
  }
  Setting<bool> everywhere{this, "everywhere"};  // also in a gallery that stands in for the hub
  std::shared_ptr<Material> hiddenGlass;
};
BEHAVIOUR(TestAndroidRenderers)

// Steps through the screen effects of the scene, with a switch for each and sliders for its numbers.
struct ProfileEditor : Behaviour {
  Wired<Toggle> effectCheck{this, "effectCheck"};
  WiredList<Text> labels{this, "parameterLabels"};
  WiredList<Slider> sliders{this, "parameterSliders"};
  size_t shown = 0;

  ScreenEffect& Effect() const { return *ScreenEffect::All().at(shown); }
  // Keeps the float parameters that have a maximum other than zero. Slider number i stands for
  // entry i of what remains, so each use must go through this same filter.
  std::vector<ScreenEffect::Parameter> Numbers() const {
    auto all = Effect().Parameters();
    std::erase_if(all, [](auto& p) { return !std::holds_alternative<float*>(p.value) || p.max == 0; });
    return all;
  }
  void Started() override {
    // The handlers are added once and look the parameter up when the slider moves, so the same
    // sliders serve whichever effect is shown. The value goes straight into the effect through its
    // pointer.
    for (size_t i = 0; i < sliders.size(); ++i)
      sliders[i]->changed.Add([this, i](float value) { *std::get<float*>(Numbers().at(i).value) = value; });
  }
  void NextEffect() { shown = (shown + 1) % ScreenEffect::All().size(); }
  void Switch(bool isOn) { Effect().active = isOn; }
  // The widgets are filled from the effect on each frame, so changes made elsewhere appear too.
  // With five sliders and three numbers, the last two sliders and their labels are hidden; numbers
  // beyond the sliders aren't shown. There must be a label for each slider.
  void Frame() override {
    effectCheck->SetQuietly(Effect().active);
    effectCheck->object().GetInChildren<Text>()->text = Effect().menu;
    auto numbers = Numbers();
    for (size_t i = 0; i < sliders.size(); ++i) {
      GMS::SetActiveSafe(labels[i]->object(), i < numbers.size());
      GMS::SetActiveSafe(sliders[i]->object(), i < numbers.size());
      if (i >= numbers.size()) continue;
      float value = *std::get<float*>(numbers[i].value);
      labels[i]->text = std::string(numbers[i].label) + " " + DecimalsAtMost(value, 2);
      sliders[i]->maxValue = numbers[i].max;
      sliders[i]->SetQuietly(value);
    }
  }
};
BEHAVIOUR(ProfileEditor, NextEffect, Switch)

// Tells how many rungs adaptive quality has climbed in this session.
struct QualitySummary : Behaviour {
  void Frame() override {
    auto& quality = *MyAdaptiveQualityScript::inst;
    object().Get<Text>()->text = "Shader " + std::to_string(quality.ShaderSummary()) + ", level " +
                                 std::to_string(quality.QualityLevelSummary()) + ", resolution " +
                                 std::to_string(quality.ScreenDpiSummary());
  }
};
BEHAVIOUR(QualitySummary)

// These only mark their objects.
struct Quality_Settings_Change : Behaviour {};
BEHAVIOUR(Quality_Settings_Change)
struct TestCompression : Behaviour {};
BEHAVIOUR(TestCompression)

}  // namespace
}  // namespace game
