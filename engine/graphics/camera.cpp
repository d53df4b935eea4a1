#include "engine/graphics/camera.h"

#include "engine/graphics/renderables.h"
#include "engine/graphics/renderer.h"
#include "engine/ui/widgets.h"

namespace engine {
Ref<Camera> Camera::Main() {
  Camera* first = nullptr;
  for (auto* camera : All()) {
    if (!camera->activeAndEnabled()) continue;
    if (camera->object().tag == "MainCamera") return camera;
    if (!first) first = camera;
  }
  return first;
}

Mat4 Camera::View() const {
  Quat turn = glm::conjugate(object().Rotation());
  return glm::mat4_cast(turn) * glm::translate(Mat4(1), -object().Position());
}

Mat4 Camera::Projection(float aspect) const {
  auto projection =
      glm::perspective(fieldOfView * kRadians, Canvas::kSize.x / Canvas::kSize.y, nearPlane, farPlane);
  projection[0][0] *= zoom, projection[1][1] *= zoom;
  projection[2][0] = shift.x, projection[2][1] = shift.y;
  return glm::scale(Mat4(1), Vec3(Canvas::kSize / Canvas::Around({aspect, 1}), 1)) * projection;
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
  Vec3 seen = Vec3(View() * Vec4(world, 1));
  Vec4 clip = Projection(Canvas::kSize.x / Canvas::kSize.y) * Vec4(seen, 1);
  float w = std::abs(clip.w) < 1e-6f ? 1e-6f : clip.w;
  return Vec3((Vec2(clip) / w * 0.5f + 0.5f) * Canvas::kSize, seen.z);
}

void Camera::ScreenRay(Vec2 point, Vec3& origin, Vec3& direction) const {
  Vec2 place = point / Canvas::kSize * 2.f - 1.f - shift;
  float up = std::tan(fieldOfView * 0.5f * kRadians) / zoom;
  Vec3 toward(place.x * up * Canvas::kSize.x / Canvas::kSize.y, place.y * up, 1);
  origin = object().Position();
  direction = object().Rotation() * glm::normalize(toward);
}

void MeshRenderer::SetMesh(std::shared_ptr<Mesh> m) {
  mesh = std::move(m);
  materials.clear();
  if (mesh)
    for (auto& part : mesh->parts) materials.push_back(Material::Named(part.material));
  own.assign(materials.size(), 0);
}

Material& MeshRenderer::OwnMaterial(size_t index) {
  if (index >= materials.size()) materials.resize(index + 1, Material::Named("missing"));
  own.resize(materials.size());
  if (!own[index]) {
    materials[index] = materials[index]->Copy();
    own[index] = 1;
  }
  return *materials[index];
}

Ref<Surroundings> Surroundings::Current() {
  for (size_t i = All().size(); i-- > 0;)
    if (All()[i]->activeAndEnabled()) return All()[i];
  return nullptr;
}

bool IsInFrustum(const Mat4& projection, Vec3 middle, Vec3 halfSize) {
  for (int plane = 0; plane < 6; ++plane) {
    Vec4 p;
    for (int i = 0; i < 4; ++i) p[i] = projection[i][3] + (plane & 1 ? -1.f : 1.f) * projection[i][plane / 2];
    if (glm::dot(Vec3(p), middle) + glm::dot(glm::abs(Vec3(p)), halfSize) + p.w < 0) return false;
  }
  return true;
}

bool Camera::Sees(Vec3 middle, Vec3 halfSize) const {
  Vec2 screen = Renderer::ScreenSize();
  return IsInFrustum(Projection(screen.x / screen.y) * View(), middle, halfSize);
}
}  // namespace engine
