#include "engine/graphics/rig.h"

#include <limits>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"

namespace engine {
namespace {
constexpr float kMostOfTheWay = 4.605f;  // This leaves a hundredth of the distance after the damping time.

std::vector<VirtualCamera*>& Cameras() {
  static std::vector<VirtualCamera*> all;
  return all;
}

Vec3 Along(const std::vector<Vec3>& path, float position) {
  int last = int(path.size()) - 1;
  float p = std::clamp(position, 0.f, float(last));
  int i = std::min(int(p), std::max(last - 1, 0));
  auto at = [&](int k) { return path[std::clamp(k, 0, last)]; };
  Vec3 a = at(i), b = at(i + 1);
  // The path is extended in a straight line beyond its ends, so that it doesn't bend there.
  Vec3 before = i > 0 ? at(i - 1) : 2.f * a - b, after = i + 2 <= last ? at(i + 2) : 2.f * b - a;
  float t = p - float(i);
  return a + 0.5f * t *
                 (b - before +
                  t * (2.f * before - 5.f * a + 4.f * b - after + t * (3.f * (a - b) + after - before)));
}

// Returns a slow sway between -1 and 1 that never repeats.
float Sway(float t, float seed) {
  return 0.5f * std::sin(t * 4.1f + seed) + 0.3f * std::sin(t * 7.3f + seed * 2.3f) +
         0.2f * std::sin(t * 12.7f + seed * 5.1f);
}

struct Pose {
  Vec3 position{0};
  Quat rotation{1, 0, 0, 0};
  float distance = 0;  // The distance to the look-at target; 0 without one.
  float fieldOfView = 60, dutch = 0, amplitude = 0, frequency = 1;
};

Pose Mix(const Pose& a, const Pose& b, float t) {
  Pose m;
  m.position = Lerp(a.position, b.position, t);
  if (a.distance > 0 && b.distance > 0) {  // Orbit the look-at target, so that it stays in view.
    Vec3 forward{0, 0, 1}, up{0, 1, 0};
    Vec3 from = a.rotation * forward * -a.distance, to = b.rotation * forward * -b.distance;
    Vec3 focus = Lerp(a.position - from, b.position - to, t);
    auto angle = [](Vec3 v) { return std::atan2(v.x, v.z); };
    auto far = [](Vec3 v) { return glm::length(Vec2(v.x, v.z)); };
    float turn = angle(from) + std::remainder(angle(to) - angle(from), 2 * kPi) * Clamp01(t);
    Vec3 straight = Lerp(from, to, t);
    float apart = std::max(far(straight), std::min(far(from), far(to)));
    m.position = focus + Vec3(std::sin(turn) * apart, straight.y, std::cos(turn) * apart);
    m.rotation = LookRotation(focus - m.position, Lerp(a.rotation * up, b.rotation * up, t));
    m.distance = glm::length(focus - m.position);
  } else {
    m.rotation = glm::slerp(a.rotation, b.rotation, Clamp01(t));
  }
  m.fieldOfView = Lerp(a.fieldOfView, b.fieldOfView, t);
  m.dutch = Lerp(a.dutch, b.dutch, t);
  m.amplitude = Lerp(a.amplitude, b.amplitude, t);
  m.frequency = Lerp(a.frequency, b.frequency, t);
  return m;
}

struct Layer {
  Ref<VirtualCamera> camera;
  CameraRig::Blend blend;
  float age = 0;
  Pose pose;  // It stays valid after the camera is destroyed.
};

struct RigState {
  std::vector<Layer> layers;  // The last one is live; the others fade out below it.
  float shake = 0;
};

float Share(const Layer& layer) {
  if (layer.blend.seconds <= 0 || layer.blend.style == CameraRig::kCut) return 1;
  float t = Clamp01(layer.age / layer.blend.seconds);
  if (t >= 1 || layer.blend.style == CameraRig::kLinear) return t;
  return layer.blend.style == CameraRig::kCurve ? Clamp01(layer.blend.curve.Evaluate(t))
                                                : SmoothStep(0, 1, t);
}
}  // namespace

void VirtualCamera::OnAttach() { Cameras().push_back(this); }
void VirtualCamera::OnDetach() { std::erase(Cameras(), this); }
void VirtualCamera::Snap() { settled = false; }

float VirtualCamera::PathMaximum() const { return path && path->size() > 1 ? float(path->size() - 1) : 0; }

float VirtualCamera::PathLength() const {
  float length = 0;
  for (float p = 0, end = PathMaximum(); p < end; p += 0.0625f)
    length += glm::length(Along(*path, p + 0.0625f) - Along(*path, p));
  return length;
}

void VirtualCamera::Update(float deltaTime) {
  if (!follow && !followName.empty()) follow = Object::FindByName(followName);
  if (!lookAt && !lookAtName.empty()) lookAt = Object::FindByName(lookAtName);
  Object& own = object();
  Mat4 world = own.ToWorld();
  bool moved = follow || (path && !path->empty());
  Quat frame{1, 0, 0, 0};
  Vec3 target = Vec3(world[3]);
  if (path && !path->empty()) {
    target = Along(*path, pathPosition) + pathOffset;
    if (own.Parent()) target = own.Parent()->PointToWorld(target);
  } else if (follow) {
    if (followInTargetSpace) frame = follow->Rotation();
    target = follow->Position() + frame * followOffset;
  }
  if (!moved || !settled) {
    behind = Vec3(0);
  } else if (deltaTime > 0) {
    // This is exact for a target at constant speed, so the path is the same at any frame rate.
    Vec3 lag = glm::inverse(frame) * behind, step = glm::inverse(frame) * (target - lastTarget);
    for (int i = 0; i < 3; ++i) {
      float k = followDamping[i] > 0 ? kMostOfTheWay / followDamping[i] * deltaTime : 0;
      float left = std::exp(-k);
      lag[i] = k > 0 ? lag[i] * left - step[i] * (1 - left) / k : 0;
    }
    behind = frame * lag;
  }
  lastTarget = target;
  position = target + behind;
  if (moved) own.SetPosition(position);

  // This uses the axes instead of the rotation, so that a mirrored parent mirrors the view too.
  Quat wanted = lookAt ? LookRotation(lookAt->Position() + lookOffset - position)
                       : LookRotation(Vec3(world[2]), Vec3(world[1]));
  bool damped = lookAt && settled && lookDamping > 0;
  rotation =
      damped ? glm::slerp(rotation, wanted, 1 - std::exp(-kMostOfTheWay / lookDamping * deltaTime)) : wanted;
  if (lookAt) own.SetRotation(rotation);
  settled = true;
}

Ref<VirtualCamera> CameraRig::Leading() const {
  VirtualCamera* leading = nullptr;
  for (auto* camera : Cameras()) {
    if (!camera->activeAndEnabled() || camera->priority == std::numeric_limits<int>::min()) continue;
    if (!leading || camera->priority > leading->priority ||
        (camera->priority == leading->priority && camera->activation > leading->activation))
      leading = camera;
  }
  return leading;
}

void CameraRig::Update(float deltaTime) {
  static long activations = 0;
  if (!state) state = std::make_shared<RigState>();
  auto& rig = *std::static_pointer_cast<RigState>(state);
  auto& layers = rig.layers;

  for (auto* camera : Cameras()) {
    bool active = camera->activeAndEnabled();
    if (active && !camera->wasActive) camera->activation = ++activations;
    camera->wasActive = active;
    bool fading =
        std::any_of(layers.begin(), layers.end(), [&](auto& layer) { return layer.camera == camera; });
    if (active || fading)
      camera->Update(deltaTime);
    else
      camera->Snap();
  }

  auto leading = Leading();
  if (!leading) {  // Without a virtual camera, other code may move the real one.
    layers.clear();
    isBlending = false;
    return;
  }
  for (auto& layer : layers) layer.age += deltaTime;
  if (layers.empty() || !(layers.back().camera == leading)) {
    Layer next{leading, {"", "", blendSeconds, style, {}}};
    if (leading->blendSeconds >= 0) next.blend.seconds = leading->blendSeconds;
    std::string from = !layers.empty() && layers.back().camera ? layers.back().camera->object().name : "";
    for (auto& blend : blends)
      if ((blend.from.empty() || blend.from == from) &&
          (blend.to.empty() || blend.to == leading->object().name)) {
        next.blend = blend;
        break;
      }
    // While time stands still, a blend would hold the old view.
    if (layers.empty() || Clock::timeScale == 0) next.blend.seconds = 0;
    layers.push_back(next);
  }

  size_t ground = 0;  // The last layer that is fully blended in.
  for (size_t i = 0; i < layers.size(); ++i)
    if (Share(layers[i]) >= 1) ground = i;
  layers.erase(layers.begin(), layers.begin() + ground);
  isBlending = layers.size() > 1;

  Pose pose;
  for (auto& layer : layers) {
    if (auto* c = layer.camera.Get()) {
      float distance = c->lookAt ? glm::length(c->lookAt->Position() + c->lookOffset - c->position) : 0;
      layer.pose = {c->position, c->rotation,       distance,         c->fieldOfView,
                    c->dutch,    c->shakeAmplitude, c->shakeFrequency};
    }
    pose = &layer == &layers.front() ? layer.pose : Mix(pose, layer.pose, Share(layer));
  }

  Vec3 inside = pose.position;
  if (halfWidth > 0) inside.x = std::clamp(inside.x, -halfWidth, halfWidth);
  inside.y = std::min(inside.y, ceiling);
  if (inside != pose.position) {
    Vec3 focus = pose.position + pose.rotation * Vec3(0, 0, pose.distance);
    pose.position = inside;
    if (pose.distance > 0) {  // Keep the look-at target centred and at its size.
      float nearer = glm::length(focus - pose.position) / pose.distance;
      pose.rotation = LookRotation(focus - pose.position);
      pose.fieldOfView = 2 * std::atan(std::tan(pose.fieldOfView * 0.5f * kRadians) / nearer) * kDegrees;
    }
  }

  rig.shake += deltaTime * pose.frequency;
  float t = rig.shake, strength = pose.amplitude;
  Vec3 sway = Vec3(Sway(t, 1), Sway(t, 2), 0.5f * Sway(t, 3)) * 0.6f * strength;
  Vec3 drift = Vec3(Sway(t * 0.7f, 4), Sway(t * 0.7f, 5), 0) * 0.02f * strength;
  auto camera = object().GetInParents<Camera>();
  Object& eye = camera ? camera->object() : object();
  eye.SetPosition(pose.position + pose.rotation * drift);
  eye.SetRotation(pose.rotation * Euler(sway + Vec3(0, 0, pose.dutch)));
  if (camera) camera->fieldOfView = pose.fieldOfView;
}

void CameraRig::LateFrame() { Update(Clock::deltaTime); }
}  // namespace engine
