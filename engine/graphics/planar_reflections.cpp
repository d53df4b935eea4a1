#include "engine/graphics/planar_reflections.h"

#include <glm/gtc/matrix_access.hpp>

#include "engine/graphics/renderables.h"

namespace engine {
BEHAVIOUR(PlanarReflections)

namespace {
Mat4 ReflectionMatrix(Vec4 plane) { return Mat4(1) - 2.f * glm::outerProduct(Vec4(Vec3(plane), 0), plane); }

// Replaces the near plane of a projection with `clipPlane`, which is given in camera space.
Mat4 ObliqueProjection(const Mat4& projection, Vec4 clipPlane) {
  Mat4 inverse = glm::inverse(projection);
  Vec4 farCorner = inverse * Vec4(glm::sign(Vec2(clipPlane * inverse)), 1, 1);
  return glm::row(projection, 2, clipPlane * (2 / glm::dot(clipPlane, farCorner)) - glm::row(projection, 3));
}
}  // namespace

void PlanarReflections::Render(const Camera& viewer, const Mat4& projection, int sizeFactor,
                               const Draw& draw) {
  constexpr unsigned kNeverReflected = 1u << 4;
  Vec3 normal = object().Up(), eye = viewer.object().Position();
  Vec4 plane(normal, -glm::dot(normal, object().Position()) - m_ClipPlaneOffset);
  if (!IsEnabled() || std::exchange(s_InsideRendering, true)) return;
  Camera& camera = CreateMirrorObjects(viewer, m_TextureSize * sizeFactor);
  UpdateCameraModes(viewer, camera);
  camera.layers = m_ReflectLayers & ~kNeverReflected & viewer.layers;
  camera.target = m_ReflectionTexture;

  Mat4 reflection = ReflectionMatrix(plane), view = viewer.View() * reflection;
  camera.object().localPosition = Vec3(reflection * Vec4(eye, 1));
  camera.object().SetLocalEuler(EulerAngles(viewer.object().Rotation()) * Vec3(0, 1, 1));
  // The oblique near plane cuts off what lies below the mirror. It needs a viewer above it.
  bool isAbove = glm::dot(plane, Vec4(eye, 1)) > 0.01f;
  draw(camera, isAbove ? ObliqueProjection(projection, plane * glm::inverse(view)) : projection, view);
  camera.object().localPosition = eye;
  GiveToMaterials();
  s_InsideRendering = false;
}

Camera& PlanarReflections::CreateMirrorObjects(const Camera& viewer, int size) {
  if (!m_ReflectionTexture || m_OldReflectionTextureSize != size) {
    m_ReflectionTexture = Texture::Target(size, size);
    m_ReflectionTexture->name = "__MirrorReflection" + id;
    m_OldReflectionTextureSize = size;
  }
  for (auto& [owner, camera] : m_ReflectionCameras) {
    if (!camera || (owner && owner != &viewer.object())) continue;
    owner = viewer.object();  // The camera of a viewer that is gone is used again.
    return *camera;
  }
  auto& camera = Object::Create("Mirror Refl Camera id" + id + " for " + viewer.object().name).Add<Camera>();
  camera.enabled = false;
  m_ReflectionCameras.emplace_back(viewer.object(), camera);
  return camera;
}

void PlanarReflections::UpdateCameraModes(const Camera& src, Camera& dest) {
  dest.clearColor = src.clearColor;
  dest.background = src.background;
  dest.farPlane = src.farPlane, dest.nearPlane = src.nearPlane;
  dest.fieldOfView = src.fieldOfView;
}

void PlanarReflections::GiveToMaterials() {
  if (auto renderer = object().Get<MeshRenderer>())
    for (auto& material : renderer->materials) material->textures["_ReflectionTex"] = m_ReflectionTexture;
}

void PlanarReflections::Disabled() {
  if (!std::exchange(m_ReflectionTexture, nullptr)) return;
  GiveToMaterials();
  for (auto& [owner, camera] : std::exchange(m_ReflectionCameras, {}))
    if (camera) camera->object().Destroy();
}
}  // namespace engine
