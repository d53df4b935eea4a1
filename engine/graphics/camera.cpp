#include "engine/graphics/camera.h"

namespace engine {
Ref<Camera> Camera::Main() { return nullptr; }
Mat4 Camera::View() const { return Mat4(1); }
Mat4 Camera::Projection(float aspect) const {
  return glm::perspective(fieldOfView * kRadians, aspect, nearPlane, farPlane);
}
Vec3 Camera::WorldToScreen(Vec3 world) const { return world; }
void Camera::ScreenRay(Vec2, Vec3& origin, Vec3& direction) const {
  origin = Vec3(0);
  direction = Vec3(0, 0, 1);
}

void MeshRenderer::SetMesh(std::shared_ptr<Mesh> m) {
  mesh = std::move(m);
  materials.clear();
  own.clear();
  if (mesh)
    for (auto& part : mesh->parts) materials.push_back(Material::Named(part.material));
  own.resize(materials.size());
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

Ref<Surroundings> Surroundings::Current() { return nullptr; }
}  // namespace engine
