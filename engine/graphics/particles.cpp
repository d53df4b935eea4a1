#include "engine/graphics/particles.h"

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/graphics/sprites.h"
#include "engine/ui/rectangle.h"

namespace engine {
namespace {
std::vector<Particles*> all;

struct Particle {
  Vec3 position, velocity;
  float age, lifetime, size, angle, spin, phase;
  Color color;
};

struct Cloud {
  std::vector<Particle> particles;
  Vec3 lastPosition{0};
  float clock = -1;  // Seconds since Play(); negative while it isn't emitting.
  float due = 0;     // The fraction of a particle that is left over for the next frame.
  bool burstDone = false, placed = false, played = false;
};

Cloud& Of(const Particles& p) {
  if (!p.state) const_cast<Particles&>(p).state = std::make_shared<Cloud>();
  return *std::static_pointer_cast<Cloud>(p.state);
}

Mat4 Space(const Particles& p) { return p.onCanvas ? Particles::OnCanvas(p.object()) : p.object().ToWorld(); }

float Vary(float value, float share) { return value * Random::Range(1 - share, 1 + share); }

// `ago` is the share of this frame since the particle was due, so that a fast emitter leaves an even trail.
void Born(const Particles& p, Cloud& cloud, const Mat4& world, Vec3 velocity, float ago, float deltaTime) {
  if (int(cloud.particles.size()) >= p.limit) return;
  float around = Random::Range(0.f, 2 * kPi),
        cosine = std::cos(p.spread * std::sqrt(Random::Value()) * kRadians);
  if (p.spokes > 0) around = 2 * kPi * float(cloud.particles.size()) / float(p.spokes), cosine = 0;
  float sine = std::sqrt(std::max(0.f, 1 - cosine * cosine));
  Vec3 direction(sine * std::cos(around), sine * std::sin(around), cosine);
  Vec3 place = p.box * Vec3(Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f));
  Particle one{};
  one.position = place;
  one.velocity = direction * Vary(p.speed, p.variation);
  if (p.worldSpace) {
    one.position = Vec3(world * Vec4(place, 1)) - velocity * ago * deltaTime;
    one.velocity = glm::mat3(world) * one.velocity + velocity * p.inherit;
  }
  one.lifetime = std::max(Vary(p.lifetime, p.variation), 0.01f);
  one.size = Vary(p.size, p.variation);
  one.angle = p.spin != 0 ? Random::Range(0.f, 2 * kPi) : 0;
  one.spin = Random::Range(-1.f, 1.f) * p.spin * kRadians;
  one.phase = Random::Value();
  one.color = p.colors.empty() ? p.color : p.color * p.colors[Random::Range(0, int(p.colors.size()))];
  one.age = ago * deltaTime;
  one.position += one.velocity * one.age;
  cloud.particles.push_back(one);
}

void Draw(const Particles& p, std::vector<SpriteBatch>& into) {
  auto& cloud = Of(p);
  if (cloud.particles.empty() || !p.activeAndEnabled()) return;
  SpriteBatch batch;
  batch.texture =
      Texture::Load(p.texture.find('/') == std::string::npos ? "Sprites/" + p.texture : p.texture);
  batch.additive = p.additive;
  batch.lit = p.lit;
  batch.onCanvas = p.onCanvas;
  batch.layer = p.object().layer;
  batch.vertices.reserve(cloud.particles.size() * 6);
  Mat4 world = p.worldSpace ? Mat4(1) : Space(p);
  for (auto& one : cloud.particles) {
    float t = one.age / one.lifetime;
    Color color = one.color * Lerp(Color(), p.colorEnd, t);
    if (p.fadeIn > 0) color.a *= Clamp01(t / p.fadeIn);
    float size = one.size * Lerp(1.f, p.growth, t) * 0.5f;
    Vec2 half(size, size);
    if (p.tumble) half.y *= std::cos(one.phase * 2 * kPi + one.age * one.spin * 1.7f);
    Vec3 position = Vec3(world * Vec4(one.position, 1)), along{0};
    if (p.stretch > 0) {
      along = glm::mat3(world) * one.velocity;
      half.y += glm::length(along) * p.stretch * 0.5f;
    }
    float angle = one.angle;
    if (p.onCanvas && p.stretch > 0) {  // The shader doesn't align quads on a canvas.
      angle = std::atan2(along.y, along.x) - kPi / 2;
      along = Vec3(0);
    }
    float c = std::cos(angle), s = std::sin(angle);
    static constexpr Vec2 kCorners[6] = {{-1, -1}, {-1, 1}, {1, 1}, {-1, -1}, {1, 1}, {1, -1}};
    for (Vec2 corner : kCorners) {
      Vec2 q = half * corner;
      batch.vertices.push_back({position,
                                along,
                                {q.x * c - q.y * s, q.x * s + q.y * c},
                                {corner.x * 0.5f + 0.5f, 0.5f - corner.y * 0.5f},
                                color});
    }
    batch.middle += position;
  }
  batch.middle /= float(cloud.particles.size());
  into.push_back(std::move(batch));
}

[[maybe_unused]] const int registered = [] {
  Sprites::sources.push_back([](std::vector<SpriteBatch>& into) {
    for (auto* p : all) Draw(*p, into);
  });
  return 0;
}();
}  // namespace

void Particles::OnAttach() { all.push_back(this); }
void Particles::OnDetach() { std::erase(all, this); }

Mat4 Particles::OnCanvas(const Object& object) {
  if (object.rectangle) {
    auto bounds = object.rectangle->OnCanvas();
    return glm::translate(Mat4(1), Vec3((bounds.min + bounds.max) * 0.5f, 0));
  }
  return object.Parent() ? OnCanvas(*object.Parent()) * object.ToParent() : object.ToParent();
}

void Particles::Play() {
  for (auto& below : object().GetAllInChildren<Particles>(false)) {
    auto& cloud = Of(*below);
    cloud = {.particles = std::move(cloud.particles), .clock = 0, .played = true};
    for (float t = 0; below->prewarm && t < below->lifetime; t += 0.1f) below->Update(0.1f);
  }
}

void Particles::Stop(bool clear) {
  for (auto& below : object().GetAllInChildren<Particles>(false)) {
    auto& cloud = Of(*below);
    cloud.clock = -1;
    if (clear) cloud.particles.clear();
  }
}

void Particles::Emit(int count) {
  auto& cloud = Of(*this);
  Mat4 world = Space(*this);
  while (count-- > 0) Born(*this, cloud, world, Vec3(0), 0, 0);
}

int Particles::Count() const { return int(Of(*this).particles.size()); }
bool Particles::isPlaying() const { return Of(*this).clock >= 0 || Count() > 0; }

void Particles::Update(float deltaTime) {
  if (deltaTime <= 0) return;
  auto& cloud = Of(*this);
  float kept = std::exp(-drag * deltaTime);
  std::erase_if(cloud.particles, [&](Particle& one) {
    one.age += deltaTime;
    Vec3 before = one.velocity;
    one.velocity = wind + (one.velocity - wind) * kept + gravity * deltaTime;
    one.position += (before + one.velocity) * 0.5f * deltaTime;
    one.angle += one.spin * deltaTime;
    if (bounce && one.position.y < 0 && one.velocity.y < 0) {
      one.position.y = 0;
      one.velocity *= Vec3(0.7f, -0.4f, 0.7f);
    }
    return one.age >= one.lifetime;
  });

  Mat4 world = Space(*this);
  Vec3 position(world[3]), way = cloud.placed ? position - cloud.lastPosition : Vec3(0);
  if (glm::length(way) > (onCanvas ? 400 : 20)) way = Vec3(0);  // The object was teleported.
  cloud.lastPosition = position;
  cloud.placed = true;
  if (cloud.clock < 0) return;

  float from = cloud.clock - delay;
  cloud.clock += deltaTime;
  float to = cloud.clock - delay;
  if (to >= 0) {
    if (!cloud.burstDone) {
      cloud.burstDone = true;
      for (int i = 0; i < burst; ++i) Born(*this, cloud, world, Vec3(0), 0, deltaTime);
    }
    float span = to - std::max(from, 0.f);
    if (duration > 0) span = std::max(0.f, std::min(to, duration) - std::max(from, 0.f));
    float born = rate * span + rateOverDistance * glm::length(way);
    cloud.due += born;
    int count = std::min(int(cloud.due), limit);
    cloud.due -= std::floor(cloud.due);
    for (int i = 0; i < count; ++i)
      Born(*this, cloud, world, way / deltaTime, (cloud.due + float(i)) / std::max(born, 1.f), deltaTime);
    bool onlyBurst = rate <= 0 && rateOverDistance <= 0;
    if (duration > 0 ? to >= duration : onlyBurst && burst > 0) cloud.clock = -1;
  }
}

void Particles::Enabled() {
  if (playOnStart) Play();
}

void Particles::LateFrame() {
  Update(Clock::deltaTime);
  if (!destroyWhenDone || !Of(*this).played || isPlaying()) return;
  auto effects = object().GetAllInChildren<Particles>(false);
  if (std::none_of(effects.begin(), effects.end(), [](auto& p) { return p->isPlaying(); }))
    object().Destroy();
}

void Particles::Disabled() { Stop(true); }
}  // namespace engine
