// The planet of the world map as meshes: "Planet/Ground", "Planet/Lights", "Planet/Clouds", "Planet/Air",
// and "Planet/Stars" around it.
#include "game/career/planet.h"

#include <algorithm>
#include <array>

#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"

namespace game {
using engine::Color, engine::Mesh, engine::Vec2, engine::Vec3, engine::Vertex;

namespace {
constexpr int kWidth = 768, kHeight = 384;  // The size of its texture.

// Random numbers that are the same in every run.
float Hash(int x, int y, int z) {
  uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(z) * 2147483647u;
  h = (h ^ (h >> 13)) * 1274126177u;
  return float((h ^ (h >> 16)) & 0xFFFF) / 65535.f;
}

// Soft noise from 0 to 1 that repeats every 32.
float Noise(Vec3 p) {
  constexpr int kSide = 32, kLast = kSide - 1;
  static const auto lattice = [] {
    std::array<float, kSide * kSide * kSide> all;
    for (int i = 0; i < int(all.size()); ++i) all[size_t(i)] = Hash(i, 0, 1);
    return all;
  }();
  Vec3 cell = glm::floor(p), f = p - cell;
  f = f * f * (3.f - 2.f * f);
  int x = int(cell.x), y = int(cell.y), z = int(cell.z);
  auto row = [&](int dy, int dz) {
    int from = ((z + dz) & kLast) * kSide + ((y + dy) & kLast);
    auto at = [&](int dx) { return lattice[size_t(from * kSide + ((x + dx) & kLast))]; };
    return at(0) + (at(1) - at(0)) * f.x;
  };
  float near = row(0, 0) + (row(1, 0) - row(0, 0)) * f.y, far = row(0, 1) + (row(1, 1) - row(0, 1)) * f.y;
  return near + (far - near) * f.z;
}

float Rough(Vec3 p, int octaves) {
  float sum = 0, size = 0.5f;
  for (int i = 0; i < octaves; ++i, size *= 0.5f, p = p * 2.03f + 7.f) sum += (Noise(p) - 0.5f) * size;
  return sum;
}

// The land masses, each with the camera angles of its zone and its extent.
struct Continent {
  float xDeg, yDeg, size;
  bool hasCities = true;
  Vec3 Middle() const { return engine::Euler({yDeg, xDeg, 0}) * Vec3(0, 0, -1); }
};
constexpr Continent kContinents[] = {
    {158.5f, 40, 0.62f},     {-47.5f, 23.5f, 0.42f}, {45.8f, 47.6f, 0.40f},  {55, 17.5f, 0.34f},
    {4.6f, 27.2f, 0.44f},    {-47.2f, 56.5f, 0.36f}, {290, -26.4f, 0.34f},   {37.5f, -17.1f, 0.36f},
    {125, -8.4f, 0.40f},     {112, -22, 0.34f},      {126, -37.2f, 0.34f},   {-51, -3, 0.30f},
    {200, -20, 0.5f, false}, {0, -62, 0.55f, false}, {225, 25, 0.34f, false}};

// Returns 0 at the coast and more inland.
float Land(Vec3 at) {
  static const auto middles = [] {
    std::array<Vec3, std::size(kContinents)> all;
    for (size_t i = 0; i < all.size(); ++i) all[i] = kContinents[i].Middle();
    return all;
  }();
  float height = -0.3f;
  for (size_t i = 0; i < middles.size(); ++i)
    height = std::max(height, 1 - glm::distance(at, middles[i]) / kContinents[i].size);
  return height + Rough(at * 3.1f, 5) * 1.1f - 0.08f;
}

// The red channel holds the land, green its relief and blue the clouds.
std::shared_ptr<engine::Texture> Picture() {
  static const auto picture = [] {
    std::vector<unsigned char> pixels(size_t(kWidth) * kHeight * 4);
    auto byte = [](float value) { return static_cast<unsigned char>(std::clamp(value, 0.f, 1.f) * 255); };
    for (int y = 0; y < kHeight; ++y)
      for (int x = 0; x < kWidth; ++x) {
        float turn = (float(x) + 0.5f) / kWidth * 2 * engine::kPi,
              up = (0.5f - (float(y) + 0.5f) / kHeight) * engine::kPi;
        Vec3 at(std::cos(up) * std::sin(turn), std::sin(up), std::cos(up) * std::cos(turn));
        auto* pixel = &pixels[(size_t(y) * kWidth + size_t(x)) * 4];
        pixel[0] = byte(0.5f + Land(at) * 1.5f);
        pixel[1] = byte(0.5f + Rough(at * 7.f, 4));
        pixel[2] = byte(Rough(at * Vec3(2.5f, 6, 2.5f) + Rough(at * 3.f, 1) * 2.f, 4) * 2.2f + 0.1f);
        pixel[3] = 255;
      }
    return engine::Texture::FromPixels(kWidth, kHeight, pixels.data());
  }();
  return picture;
}

std::shared_ptr<Mesh> Sphere(float radius, const char* material, int around = 96) {
  auto mesh = std::make_shared<Mesh>();
  int rows = around / 2;
  for (int y = 0; y <= rows; ++y)
    for (int x = 0; x <= around; ++x) {
      Vec2 uv(float(x) / float(around), float(y) / float(rows));
      float turn = uv.x * 2 * engine::kPi, up = (0.5f - uv.y) * engine::kPi;
      Vec3 out(std::cos(up) * std::sin(turn), std::sin(up), std::cos(up) * std::cos(turn));
      mesh->vertices.push_back({out * radius, out, uv});
    }
  for (int y = 0; y < rows; ++y)
    for (int x = 0; x < around; ++x) {
      auto corner = uint32_t(y * (around + 1) + x), below = corner + uint32_t(around) + 1;
      for (uint32_t i : {corner, below, corner + 1, corner + 1, below, below + 1}) mesh->indices.push_back(i);
    }
  mesh->parts = {{material, 0, uint32_t(mesh->indices.size())}};
  return mesh;
}

void AddSpot(Mesh& mesh, Vec3 at, Vec3 normal, float size, float bright) {
  Vec3 right = glm::normalize(glm::cross(Vec3(0, 1, 0), normal)), up = glm::cross(normal, right);
  auto first = uint32_t(mesh.vertices.size());
  for (Vec2 uv : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)})
    mesh.vertices.push_back({at + (right * (uv.x * 2 - 1) + up * (uv.y * 2 - 1)) * size, normal, uv,
                             Color(bright, bright, bright)});
  for (uint32_t k : {0u, 1u, 2u, 0u, 2u, 3u}) mesh.indices.push_back(first + k);
}

// City lights are densest in the city centres and stand only on land.
std::shared_ptr<Mesh> Lights() {
  auto mesh = std::make_shared<Mesh>();
  int seed = 0;
  auto chance = [&seed] { return Hash(++seed, 17, 3); };
  for (auto& land : kContinents) {
    if (!land.hasCities) continue;
    Vec3 middle = land.Middle(), east = glm::normalize(glm::cross(Vec3(0, 1, 0), middle)),
         north = glm::cross(middle, east);
    Vec2 towns[4];
    for (auto& town : towns) town = (Vec2(chance(), chance()) - 0.5f) * land.size;
    for (int i = 0; i < 260; ++i) {
      auto bell = [&] { return (chance() + chance() + chance()) / 1.5f - 1; };
      Vec2 place = towns[i % 4] + Vec2(bell(), bell()) * land.size * (i % 3 ? 0.12f : 0.5f);
      Vec3 out = glm::normalize(middle + east * place.x + north * place.y);
      if (Land(out) < 0.03f) continue;
      float size = 0.0016f + 0.0035f * chance() * chance() * chance(), bright = 0.35f + 0.65f * chance();
      AddSpot(*mesh, out * 1.002f, out, size, bright);
    }
  }
  mesh->parts = {{"planetlights", 0, uint32_t(mesh->indices.size())}};
  return mesh;
}

std::shared_ptr<Mesh> Stars() {
  constexpr float kFar = 40;
  auto mesh = std::make_shared<Mesh>();
  for (int i = 0; i < 900; ++i) {
    Vec3 out = Vec3(Hash(i, 1, 5), Hash(i, 2, 5), Hash(i, 3, 5)) - 0.5f;
    if (glm::length(out) > 0.5f || glm::length(out) < 0.1f) continue;
    out = glm::normalize(out);
    float bright = Hash(i, 4, 5);
    AddSpot(*mesh, out * kFar, -out, 0.03f + 0.04f * bright * bright, 0.15f + 0.6f * bright * bright);
  }
  mesh->parts = {{"stars", 0, uint32_t(mesh->indices.size())}};
  return mesh;
}

const bool planetProvided = [] {
  engine::Templates::Provide("Planet/", [](const std::string& path, engine::Object& into) {
    std::string part = path.substr(path.find('/') + 1);
    std::shared_ptr<Mesh> mesh = part == "Ground"   ? Sphere(Planet::kRadius, "planet")
                                 : part == "Clouds" ? Sphere(Planet::kRadius * 1.008f, "planetclouds")
                                 : part == "Air"    ? Sphere(Planet::kRadius * 1.16f, "planetair", 48)
                                 : part == "Lights" ? Lights()
                                 : part == "Stars"  ? Stars()
                                                    : nullptr;
    if (!mesh) return false;
    // Only the far side of the air is drawn, so nothing is spent on what the planet hides.
    if (part == "Air") std::ranges::reverse(mesh->indices);
    auto& renderer = into.Add<engine::MeshRenderer>();
    renderer.SetMesh(mesh);
    renderer.castsShadow = false;
    renderer.OwnMaterial().textures["_MainTex"] = Picture();
    return true;
  });
  return true;
}();
}  // namespace
}  // namespace game
