#include "engine/core/math.h"

namespace engine {
Quat Euler(Vec3 degrees) {
  Vec3 r = degrees * kRadians;
  return glm::angleAxis(r.y, Vec3(0, 1, 0)) * glm::angleAxis(r.x, Vec3(1, 0, 0)) *
         glm::angleAxis(r.z, Vec3(0, 0, 1));
}

Vec3 EulerAngles(Quat q) {
  Vec3 f = q * Vec3(0, 0, 1), u = q * Vec3(0, 1, 0), r = q * Vec3(1, 0, 0);
  float x = std::asin(std::clamp(-f.y, -1.f, 1.f)), y, z;
  if (std::abs(f.y) < 0.99999f) {
    y = std::atan2(f.x, f.z);
    z = std::atan2(r.y, u.y);
  } else {  // Looking straight up or down, the whole rotation counts as yaw.
    y = std::atan2(-r.z, r.x);
    z = 0;
  }
  Vec3 d = Vec3(x, y, z) * kDegrees;
  for (int i = 0; i < 3; ++i) {
    if (d[i] < 0) d[i] += 360.f;
    if (d[i] >= 360.f) d[i] -= 360.f;
  }
  return d;
}

Quat LookRotation(Vec3 forward, Vec3 up) {
  if (glm::dot(forward, forward) < 1e-12f) return {1, 0, 0, 0};
  Vec3 f = glm::normalize(forward);
  Vec3 r = glm::cross(up, f);
  if (glm::dot(r, r) < 1e-10f) r = glm::cross(std::abs(f.y) > 0.9f ? Vec3(0, 0, -f.y) : Vec3(0, 1, 0), f);
  r = glm::normalize(r);
  return glm::normalize(glm::quat_cast(glm::mat3(r, glm::cross(f, r), f)));
}
}  // namespace engine
