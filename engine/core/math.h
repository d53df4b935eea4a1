#pragma once
#include <algorithm>
#include <cmath>
#include <glm/glm.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

// The world is left-handed: x right, y up, z forward. Angles in interfaces are degrees.
namespace engine {
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Mat4 = glm::mat4;
using Quat = glm::quat;

inline constexpr float kPi = 3.14159265358979f;
inline constexpr float kDegrees = 180.f / kPi;  // radians to degrees
inline constexpr float kRadians = kPi / 180.f;  // degrees to radians

inline float Clamp01(float t) { return t < 0.f ? 0.f : t > 1.f ? 1.f : t; }
template <class T>
T Lerp(const T& a, const T& b, float t) {
  return a + (b - a) * Clamp01(t);
}
inline float SmoothStep(float from, float to, float x) {
  float t = Clamp01((x - from) / (to - from));
  return t * t * (3.f - 2.f * t);
}
inline float MoveTowards(float from, float to, float step) {
  return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}
inline Vec3 MoveTowards(Vec3 from, Vec3 to, float step) {
  float distance = glm::distance(from, to);
  return distance <= step ? to : from + (to - from) * (step / distance);
}

Quat Euler(Vec3 degrees);         // turns about z, then x, then y
Vec3 EulerAngles(Quat rotation);  // 0..360 each
Quat LookRotation(Vec3 forward, Vec3 up = {0, 1, 0});
inline float RoundHalfEven(float x) { return std::nearbyint(x); }

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  constexpr Color() = default;
  constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
  static constexpr Color Hex(unsigned rgb, float a = 1) {
    return {((rgb >> 16) & 255) / 255.f, ((rgb >> 8) & 255) / 255.f, (rgb & 255) / 255.f, a};
  }
  constexpr Color Alpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr bool operator==(const Color&) const = default;
};
inline Color Lerp(const Color& a, const Color& b, float t) {
  t = Clamp01(t);
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}
inline constexpr Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
}  // namespace engine
