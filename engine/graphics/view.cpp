#include "engine/graphics/view.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <set>
#include <utility>

#include "engine/core/clock.h"
#include "engine/graphics/pictures.h"
#include "engine/graphics/planar_reflections.h"
#include "engine/graphics/renderables.h"
#include "engine/graphics/shader.h"

namespace engine {
namespace {
Vec4 Linear(const Color& c) {
  auto one = [](float x) { return x <= 1 ? std::pow(std::max(x, 0.f), 2.2f) : x; };
  return {one(c.r), one(c.g), one(c.b), c.a};
}

template <class Map, class Value>
Value Get(const Map& map, std::string_view name, Value otherwise) {
  auto found = map.find(name);
  return found == map.end() ? otherwise : Value(found->second);
}

// The coefficients of the tone curve x (a x + b) / (x (c x + d) + 1). Without colour grading it is the usual
// one.
Vec4 ToneCurve() {
  bool isNeutral = ScreenEffects::colorGrading && ScreenEffects::tonemapper == ScreenEffects::kNeutral;
  return isNeutral ? Vec4(0, 1.9f, 0, 1.5f) : Vec4(2.51f, 0.03f, 2.43f, 0.59f) / 0.14f;
}

const ReflectionProbe* ProbeOf(const Object& object) {
  for (auto* probe : ReflectionProbe::All())
    for (auto* above = &object; above && probe->subject; above = above->Parent())
      if (above == probe->subject.Get()) return probe;
  return nullptr;
}

float DistanceToBox(Vec3 point, Vec3 middle, Vec3 halfSize) {
  return glm::length(glm::max(glm::abs(point - middle) - halfSize, 0.f));
}

void Blend(Material::Blend blend) {
  if (blend == Material::kOpaque) return glDisable(GL_BLEND);
  glEnable(GL_BLEND);
  if (blend == Material::kAlpha)
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  else
    glBlendFunc(GL_ONE, GL_ONE);
}
void Enable(GLenum what, bool on) { on ? glEnable(what) : glDisable(what); }
// Of the road, 16 metres across and two kilometres along, in steps of half a metre.
constexpr glm::ivec2 kShadeSize(32, 4096);
constexpr Vec4 kShadeAt(1 / 16.f, 1 / 2048.f, 0.5f, 100 / 2048.f);  // Scale and offset.
constexpr Mat4 kUpsideDown(1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1);
Mat4 ProjectionOf(const Camera& camera, const gpu::Target& target) {
  return kUpsideDown * camera.Projection(float(target.width) / float(target.height));
}

// The shaders place what they draw by its way from the eye.
Mat4 FromEye(Mat4 toWorld, Vec3 eye) {
  toWorld[3] -= Vec4(eye, 0);
  return toWorld;
}
}  // namespace

void View::Forget() {
  items.clear();
  sprites.clear();
  frameBuffer = spriteArray = spriteBuffer = canvasArray = atlas = 0;
  canvasBuffers[0] = canvasBuffers[1] = 0;
  atlasWidth = atlasHeight = 0;
  solid = {}, shade = {};
}

void View::AddMesh(const MeshRenderer& renderer) {
  if (!renderer.mesh || renderer.mesh->indices.empty() || !renderer.activeAndEnabled()) return;
  auto& mesh = gpu::Upload(*renderer.mesh);
  Mat4 toWorld = renderer.object().ToWorld();
  Vec3 middle = Vec3(toWorld * Vec4(mesh.middle, 1)), halfSize(0);
  for (int i = 0; i < 3; ++i) halfSize += glm::abs(Vec3(toWorld[i])) * mesh.halfSize[i];

  const DrawItem* last = nullptr;
  for (auto& part : mesh.parts) {
    auto& materials = renderer.materials;
    if (size_t(part.index) >= materials.size() || !materials[part.index] || !part.count) continue;
    const Material* material = materials[part.index].get();
    Shader* shader = &Shader::Named(material->shader);
    // Adjacent parts with the same shader and state are merged into one draw call.
    if (last && shader->hasParts && last->shader == shader && last->first + last->count == part.first &&
        last->material->blend == material->blend && last->material->doubleSided == material->doubleSided &&
        last->material->queue == material->queue && partRows[last->parts].index / 32 == part.index / 32) {
      items.back().count += part.count;
      ++items.back().partCount;
      partRows.push_back({part.index, material});
      continue;
    }
    items.push_back({&mesh, part.first, part.count, material, shader, toWorld, middle, halfSize,
                     renderer.object().layer, 0, uint32_t(partRows.size()), 1});
    if (shader->mentions & Shader::kPassing) items.back().probe = ProbeOf(renderer.object());
    if (shader->mentions & Shader::kMirrored)
      items.back().mirror = renderer.object().Get<PlanarReflections>().Get();
    partRows.push_back({part.index, material});
    last = &items.back();
  }
}

void View::Collect(const Frame2D& frame2D) {
  items.clear();
  partRows.clear();
  figures = {};
  for (auto* renderer : MeshRenderer::All()) AddMesh(*renderer);
  sprites = Sprites::Collect();

  interface = &frame2D;
  canvasUploaded = false;

  SpriteBatch flares;
  flares.texture = Pictures::Flare();
  flares.additive = true;
  auto main = Camera::Main();
  for (auto* flare : Flare::All()) {
    if (!main || !main->flares || !flare->activeAndEnabled() || flare->brightness <= 0) continue;
    auto& lamp = flare->object();
    Vec3 eye = main->object().Position(), middle = lamp.Position();
    float shine = flare->brightness;
    // From the side, the surface around a lamp would cut through its shine.
    if (flare->facing) shine *= SmoothStep(0.6f, 1.f, glm::dot(lamp.Forward(), glm::normalize(eye - middle)));
    if (shine <= 0) continue;
    auto& c = flare->color;
    Vec3 aside = lamp.Right() * flare->apart * 0.5f;
    for (Vec3 at : {middle - aside, middle + aside}) {
      if (flare->facing) at += glm::normalize(eye - at) * flare->size;
      for (Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, -1), Vec2(1, 1), Vec2(-1, 1)})
        flares.vertices.push_back({at, Vec3(0), corner * flare->size, corner * 0.5f + 0.5f,
                                   Color(c.r * shine, c.g * shine, c.b * shine)});
      if (flare->apart == 0) break;
    }
  }
  if (!flares.vertices.empty()) sprites.push_back(std::move(flares));
}

void View::SetFrame(const FrameBlock& block) {
  frame = block;
  if (!frameBuffer) glGenBuffers(1, &frameBuffer);
  glBindBuffer(GL_UNIFORM_BUFFER, frameBuffer);
  glBufferData(GL_UNIFORM_BUFFER, sizeof frame, &frame, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, 0, frameBuffer);
}

void View::SetMaterial(Shader& shader, const Material* material, bool linear) {
  shader.Use();
  static const Texture* const nothing = [] {
    // It has several levels, as decals have, because drivers make other machine code for a single one.
    static const unsigned char clear[2 * 2 * 4] = {};
    static auto texture = Texture::FromPixels(2, 2, clear);
    return texture.get();
  }();
  for (auto& uniform : shader.uniforms) {
    if (uniform.unit >= 0) {
      if (uniform.name == "uSurroundings")
        gpu::Bind(uniform.unit, mood->Surroundings(), GL_TEXTURE_CUBE_MAP);
      else if (uniform.name == "uDome")
        gpu::Bind(uniform.unit, mood->Dome(), GL_TEXTURE_CUBE_MAP);
      else if (uniform.name == "uNoise")
        gpu::Bind(uniform.unit, Pictures::Noise().get());
      else if (uniform.name == "uGrain")
        gpu::Bind(uniform.unit, Pictures::Grain().get());
      else if (uniform.name == "uShade")
        gpu::Bind(uniform.unit, shade.color);
      else if (material && uniform.name[0] == '_') {
        auto found = material->textures.find(uniform.name);
        gpu::Bind(uniform.unit,
                  found != material->textures.end() && found->second ? found->second.get() : nothing);
      }
      continue;
    }
    if (uniform.name[0] != '_') continue;
    float values[4] = {};
    int size = uniform.type == GL_FLOAT        ? 1
               : uniform.type == GL_FLOAT_VEC2 ? 2
               : uniform.type == GL_FLOAT_VEC3 ? 3
                                               : 4;
    std::copy_n(uniform.standard.begin(), std::min<size_t>(4, uniform.standard.size()), values);
    if (material) {
      if (auto f = material->floats.find(uniform.name); f != material->floats.end()) {
        std::fill_n(values, 4, f->second);
      } else if (auto c = material->colors.find(uniform.name); c != material->colors.end()) {
        Vec4 color = linear ? Linear(c->second) : Vec4(c->second.r, c->second.g, c->second.b, c->second.a);
        std::copy_n(&color.x, 4, values);
      } else if (auto v = material->vectors.find(uniform.name); v != material->vectors.end()) {
        std::copy_n(&v->second.x, 4, values);
      }
    }
    shader.Set(uniform, values, size);
  }
}

void View::DrawItemNow(const DrawItem& item) {
  auto& textures = item.material->textures;
  bool textured = std::any_of(textures.begin(), textures.end(), [](auto& t) { return bool(t.second); });
  Shader& shader = item.shader->With(features | (textured ? unsigned(Shader::kTextured) : 0) |
                                     (item.probe ? unsigned(Shader::kPassing) : 0));
  SetMaterial(shader, item.material, true);
  if (auto* probe = item.probe) {
    float way = float(probe->customBakedTexture) / float(std::max(probe->cubeMaps, 1));
    shader.Set("uProbe", Vec4(way, probe->customBakedTexture != ReflectionProbe::kOwnCubeMap, 0, 0));
  }
  if (features & Shader::kShaded) shader.Set("uShadeAt", kShadeAt);
  Mat4 fromEye = FromEye(item.toWorld, Vec3(frame.eye));
  shader.Set("uFromEye", fromEye);
  if (auto* own = shader.Find("uEyeOwn")) {
    Vec3 eye = Vec3(glm::inverse(fromEye)[3]);
    shader.Set(*own, &eye.x, 3);
  }
  if (shader.hasParts) {
    Vec4 table[64]{};
    int rows = 0;
    for (uint32_t i = 0; i < item.partCount; ++i) {
      auto& part = partRows[item.parts + i];
      auto& m = *part.material;
      int row = part.index % 32;
      Vec4 color = Linear(Get(m.colors, "_Color", Color{})),
           glow = Linear(Get(m.colors, "_Emission", Color{0, 0, 0}));
      color.w = Get(m.floats, "_Metallic", 0.f);
      glow *= Get(m.floats, "_OverallLightIntensity", 1.f);
      glow.w = Get(m.floats, "_Glossiness", 0.3f);
      table[row * 2] = color, table[row * 2 + 1] = glow;
      rows = std::max(rows, row + 1);
    }
    shader.Set("uParts", &table[0].x, rows * 8);
  }
  Enable(GL_CULL_FACE, !item.material->doubleSided);
  Enable(GL_DEPTH_TEST, item.material->depthTest);
  glDepthMask(item.material->depthWrite);
  Blend(item.material->blend);
  glBindVertexArray(item.mesh->vertexArray);
  glDrawElements(GL_TRIANGLES, GLsizei(item.count), GL_UNSIGNED_INT,
                 reinterpret_cast<void*>(size_t(item.first) * 4));
  Count(item.count);
}

// Draws a triangle without a size, with and without textures where the shader tells them apart.
void View::Rehearse(const Material& material, const ReflectionProbe* probe) {
  static const Mesh speck = [] {
    Mesh mesh;
    mesh.vertices.resize(3);
    mesh.indices = {0, 1, 2};
    return mesh;
  }();
  if (!mood) mood = &Mood::Named(Surroundings().mood);
  mood->Surroundings();  // It would be drawn in between otherwise.
  DrawItem item{&gpu::Upload(speck), 0, 3, &material, &Shader::Named(material.shader), Mat4(1), {}, {}, 0};
  if (item.shader->mentions & Shader::kPassing) item.probe = probe;
  DrawItemNow(item);
  if (!(item.shader->mentions & Shader::kTextured)) return;
  Material other = material;
  if (other.textures.empty())
    other.textures["_MainTexture"] = Pictures::Noise();
  else
    other.textures.clear();
  item.material = &other;
  DrawItemNow(item);
}

void View::RehearseScene() {
  std::set<std::tuple<std::string, int, bool, bool, bool, bool>> known;
  for (auto* renderer : MeshRenderer::All()) {
    auto* probe = ProbeOf(renderer->object());
    for (auto& m : renderer->materials)
      // The ground is never hidden.
      if (m && m->queue >= 0 &&
          known.emplace(m->shader, m->blend, m->doubleSided, m->depthTest, m->depthWrite, probe).second)
        Rehearse(*m, probe);
  }

  SpriteBatch sprite;
  sprite.texture = Texture::Load("Sprites/soft");
  sprite.vertices.resize(3);
  DrawSprites({&sprite}, nullptr);
  DrawSprites({&sprite}, &facing);
  sprite.lit = true;
  DrawSprites({&sprite}, nullptr);

  // The view behind an open popup is blurred, and lists are cut off.
  Frame2D frame2D;
  frame2D.vertices.resize(3);
  frame2D.indices = {0, 1, 2};
  Batch2D batch{0, 3, Texture::Target(3, 3)};
  batch.effect.z = 1;
  frame2D.batches.push_back(batch);
  batch.effect.z = 0;
  batch.clip = Vec4(9);
  frame2D.batches.push_back(batch);
  batch.texture = nullptr;
  frame2D.batches.push_back(batch);
  for (auto boxes : {Batch2D::kPlain, Batch2D::kSharp}) {
    batch.boxes = boxes;
    frame2D.batches.push_back(batch);
  }
  auto* shown = std::exchange(interface, &frame2D);
  canvasUploaded = false;
  DrawCanvas({0, uint32_t(frame2D.batches.size())}, Mat4(1));
  interface = shown;
  canvasUploaded = false;
}

// Draws the shadows on the road of what stands within `reach` and is higher than `height`.
void View::DrawShadows(unsigned layers, float dark, float reach, float height) {
  Shader& shader = Shader::Named("sunshadow");
  shader.Use();
  shader.Set("uDark", dark);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  Blend(Material::kAlpha);
  glDepthMask(GL_FALSE);
  Vec3 eye(frame.eye), slant = Vec3(frame.sunAt) / frame.sunAt.y;
  for (auto* renderer : MeshRenderer::All()) {
    if (!renderer->castsShadow || !renderer->mesh || !renderer->activeAndEnabled()) continue;
    if (!(layers >> renderer->object().layer & 1)) continue;
    auto* mesh = static_cast<gpu::MeshHandle*>(renderer->mesh->uploaded.get());
    if (!mesh || mesh->parts.empty()) continue;
    Mat4 toWorld = renderer->object().ToWorld();
    Vec3 middle(toWorld * Vec4(mesh->middle, 1)), halfSize(0);
    for (int i = 0; i < 3; ++i) halfSize += glm::abs(Vec3(toWorld[i])) * mesh->halfSize[i];
    if (2 * halfSize.y < height) continue;
    middle -= slant * middle.y;
    halfSize = (halfSize + glm::abs(slant) * halfSize.y) * Vec3(1, 0, 1);
    if (DistanceToBox(eye, middle, halfSize) > reach ||
        !IsInFrustum(frame.viewProjection, middle - eye, halfSize))
      continue;
    shader.Set("uFromEye", FromEye(toWorld, eye));
    glBindVertexArray(mesh->vertexArray);
    auto& end = mesh->parts.back();
    glDrawElements(GL_TRIANGLES, GLsizei(end.first + end.count), GL_UNSIGNED_INT, nullptr);
    Count(end.first + end.count);
  }
}

// The shade in which cars stand is drawn once for each scene, so it is only that of buildings and trees: what
// is lower may move or go away.
void View::DrawShade() {
  constexpr float kLowest = 3;
  if (isRehearsal) glDisable(GL_SCISSOR_TEST);
  gpu::Target smooth;
  smooth.Make(kShadeSize.x, kShadeSize.y, 4, false);
  shade.Make(kShadeSize.x, kShadeSize.y, 0, false);
  smooth.Use();
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  const FrameBlock before = frame;
  FrameBlock above = frame;
  above.eye = Vec4(0);
  above.viewProjection = Mat4(0);
  above.viewProjection[0].x = 2 * kShadeAt.x, above.viewProjection[2].y = 2 * kShadeAt.y;
  above.viewProjection[3] = {2 * kShadeAt.z - 1, 2 * kShadeAt.w - 1, 0, 1};
  SetFrame(above);
  DrawShadows(~0u, 1, 1e6f, kLowest);
  smooth.CopyTo(shade, true, false);
  smooth.Drop();
  SetFrame(before);
  if (isRehearsal) glEnable(GL_SCISSOR_TEST);
}

// The ground has the most costly shader, so it is drawn after what hides it. The stencil marks where it
// shows, and only there do the shadows fall.
void View::DrawGround(const std::vector<DrawItem*>& ground, unsigned layers) {
  if (ground.empty()) return;
  auto onTop =
      std::ranges::find_if(ground, [](auto* item) { return item->material->blend != Material::kOpaque; });
  bool hasFloor = onTop != ground.begin();
  glEnable(GL_STENCIL_TEST);
  glStencilFunc(GL_ALWAYS, 1, 255);
  glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  for (auto item = ground.begin(); item != onTop; ++item) DrawItemNow(**item);
  glStencilFunc(GL_EQUAL, 1, 255);
  glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);  // Nothing gets darker twice.
  if (hasFloor && frame.sunAt.w > 0) DrawShadows(layers, frame.sunAt.w, 90, 0);
  glStencilFunc(GL_NOTEQUAL, 0, 255);
  glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
  for (auto item = onTop; item != ground.end(); ++item) DrawItemNow(**item);
  glDisable(GL_STENCIL_TEST);
}

void View::DrawSky(const Mat4& projection, const Mat4& view) {
  glEnable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glDepthMask(GL_FALSE);
  Blend(Material::kOpaque);
  glBindVertexArray(spriteArray);
  Mat4 turned = view;
  turned[3] = {0, 0, 0, 1};
  Mat4 toPicture = projection * turned;
  Shader& shader = Shader::Named(mood->indoors ? mood->sky : "dome");
  SetMaterial(shader, nullptr, true);
  shader.Set("uBack", glm::inverse(toPicture));
  glDrawArrays(GL_TRIANGLES, 0, 3);
  Count(3);
  if (mood->indoors) return;
  Shader& horizon = Shader::Named(mood->sky);
  SetMaterial(horizon, nullptr, true);
  horizon.Set("uBack", toPicture);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  constexpr int kCorners = 24 * 6;
  glDrawArrays(GL_TRIANGLES, 0, kCorners);
  Count(kCorners);
}

void View::DrawScene(const Camera& camera, const gpu::Target& target, const Mat4& projection,
                     const Mat4& view, Vec3 eye) {
  if (isRehearsal) return RehearseScene();
  bool mirrored = PlanarReflections::s_InsideRendering;
  Mat4 all = projection * view;
  std::vector<DrawItem*> seen;
  for (auto& item : items) {
    if (!(camera.layers >> item.layer & 1) || !IsInFrustum(all, item.middle, item.halfSize)) continue;
    if (mirrored && item.material->queue < 0) continue;
    item.far = glm::distance(item.middle, eye);
    // Skip what would be only a speck. In the blurred reflection, larger things can be skipped too.
    float size = glm::length(item.halfSize);
    if (size < item.far * (mirrored ? 0.012f : 0.0007f)) continue;
    // Tall things stand out against the sky, so they are drawn from farther away.
    float reach = mirrored ? item.material->mirroredUpTo : drawDistance * std::max(item.halfSize.y / 10, 1.f);
    if (DistanceToBox(eye, item.middle, item.halfSize) > reach) continue;
    seen.push_back(&item);
  }
  std::sort(seen.begin(), seen.end(), [](const DrawItem* a, const DrawItem* b) {
    if (a->material->queue != b->material->queue) return a->material->queue < b->material->queue;
    bool solid = a->material->blend == Material::kOpaque,
         otherSolid = b->material->blend == Material::kOpaque;
    if (solid != otherSolid) return solid;
    if (solid && a->shader != b->shader) return a->shader < b->shader;
    return solid ? a->far < b->far : a->far > b->far;
  });
  glFrontFace(mirrored ? GL_CW : GL_CCW);
  glDepthFunc(GL_LEQUAL);

  // The order is: everything solid, the ground and what lies on it, the sky, everything transparent.
  size_t next = 0;
  std::vector<DrawItem*> ground;
  for (; next < seen.size() && seen[next]->material->queue < 0; ++next) ground.push_back(seen[next]);
  for (; next < seen.size() && seen[next]->material->blend == Material::kOpaque; ++next)
    DrawItemNow(*seen[next]);
  DrawGround(ground, camera.layers);
  if (!mirrored && camera.clearColor) DrawSky(projection, view);
  for (; next < seen.size(); ++next) DrawItemNow(*seen[next]);

  facing = view;
  std::vector<const SpriteBatch*> batches;
  for (auto& batch : sprites)
    if (!batch.onCanvas && !batch.vertices.empty() && camera.layers >> batch.layer & 1 &&
        (!mirrored || batch.additive))
      batches.push_back(&batch);
  std::stable_sort(batches.begin(), batches.end(), [&](auto* a, auto* b) {
    return glm::distance(a->middle, eye) > glm::distance(b->middle, eye);
  });
  if (std::ranges::any_of(batches, &SpriteBatch::lit)) {
    solid.Make(target.width, target.height, 0, true);
    target.CopyTo(solid, false, true);
    target.Use();
    clip = {camera.nearPlane, camera.farPlane, 0, 0};
  }
  DrawSprites(batches, nullptr);
}

// A sun light replaces the mood's sun. Of the other lights, the nearest four are used.
void View::AddLights(FrameBlock& block, Vec3 eye) {
  std::vector<std::pair<float, const Light*>> lamps;
  for (auto* light : Light::All()) {
    if (!light->activeAndEnabled() || light->intensity <= 0) continue;
    if (light->kind != Light::kSun) {
      lamps.emplace_back(glm::distance(light->object().Position(), eye) - light->range, light);
      continue;
    }
    float shadow = block.sunAt.w;
    block.sun = block.key = Linear(light->color) * light->intensity;
    block.sunAt = block.keyAt = Vec4(-light->object().Forward(), shadow);
  }
  std::sort(lamps.begin(), lamps.end());
  size_t count = std::min<size_t>(lamps.size(), 4);
  for (size_t i = 0; i < count; ++i) {
    auto& light = *lamps[i].second;
    block.lampAt[i] = Vec4(light.object().Position(), light.range);
    block.lampLight[i] = Linear(light.color) * light.intensity;
    block.lampTo[i] =
        Vec4(light.object().Forward(),
             light.kind == Light::kSpot ? std::cos(light.angle * 0.5f * kRadians) - 0.1f : -2.f);
  }
  block.fogFar.w = float(count);
}

void View::DrawReflection(const PlanarReflections& mirror, const Camera& camera, const Mat4& projection,
                          const Mat4& view) {
  auto& target = gpu::Upload(*camera.target).target;
  target.Use();
  glDepthMask(GL_TRUE);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  const FrameBlock upright = frame;
  FrameBlock block = frame;
  block.viewProjection = projection * Mat4(glm::mat3(view));
  block.eye = Vec4(camera.object().Position(), block.eye.w);
  block.screen = {target.width, target.height, 1 / float(target.width), 1 / float(target.height)};
  SetFrame(block);
  unsigned before = features;
  // The diffuse tier lights by the vertex.
  if (mirror.m_DisablePixelLights)
    features = (features & ~unsigned(Shader::kBumpTier)) | Shader::kDiffuseTier;
  DrawScene(camera, target, projection, view, Vec3(block.eye));
  features = before | Shader::kMirrored;
  figures.pixels += long(target.width) * target.height;
  gpu::Edit(target.color);
  glGenerateMipmap(GL_TEXTURE_2D);
  SetFrame(upright);
}

void View::Draw(const Camera& camera, const gpu::Target& target, const QualityPreset& preset) {
  static const std::string showroom = "showroom";
  static constexpr unsigned kTiers[] = {Shader::kDiffuseTier, Shader::kBumpTier, 0};
  auto surroundings = Surroundings::Current();
  mood = &Mood::Named(surroundings ? surroundings->mood : showroom);
  if (!spriteArray) DrawSprites({}, nullptr);
  Vec3 eye = camera.object().Position();
  Mat4 view = camera.View();
  Mat4 projection = ProjectionOf(camera, target);

  mood->SetTone(ToneCurve());
  FrameBlock block = mood->light;
  AddLights(block, eye);
  if (!preset.sunShadows) block.sunAt.w = 0;
  block.viewProjection = projection * Mat4(glm::mat3(view));
  block.eye = Vec4(eye, float(std::fmod(Clock::time, 3600)));
  block.screen = {target.width, target.height, 1 / float(target.width), 1 / float(target.height)};
  SetFrame(block);
  features = (block.masts.z > 0 ? unsigned(Shader::kMasts) : 0) | kTiers[Renderer::CurrentShaderTier()];
  if (!ScreenEffects::colorGrading) features |= Shader::kUngraded;
  if (block.sunAt.w > 0) {
    features |= Shader::kShaded;
    if (!shade.frame) DrawShade();
  }
  drawDistance = preset.drawDistance;
  mood->Surroundings();

  for (auto& item : items) {
    bool reflects = item.mirror && preset.reflectionSize > 0 && block.wet.x > 0;
    if (reflects && camera.layers >> item.layer & 1 &&
        IsInFrustum(block.viewProjection, item.middle - eye, item.halfSize))
      item.mirror->Render(camera, projection, preset.reflectionSize,
                          [&](auto&... mirrored) { DrawReflection(*item.mirror, mirrored...); });
  }

  figures.pixels += long(target.width) * target.height;
  target.Use();
  glDepthMask(GL_TRUE);
  glClearColor(camera.background.r, camera.background.g, camera.background.b, 1);
  glClear((camera.clearColor ? GL_COLOR_BUFFER_BIT : 0) | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  DrawScene(camera, target, projection, view, eye);
  DrawWorldCanvases(camera, target, true);
}

void View::DrawWorldCanvases(const Camera& camera, const gpu::Target& target, bool canBeHidden) {
  target.Use();
  for (auto& layer : interface->layers)
    if (layer.world && layer.depthTest == canBeHidden && camera.layers >> layer.layer & 1)
      DrawCanvas(layer, ProjectionOf(camera, target) * Mat4(glm::mat3(camera.View())) *
                            FromEye(layer.toWorld, camera.object().Position()));
}

void View::DrawSilhouettes(const Camera& camera, const gpu::Target& target) {
  Mat4 all = ProjectionOf(camera, target) * camera.View();
  target.Use();
  glClearColor(1, 1, 1, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  Shader& shader = Shader::Named("silhouette");
  shader.Use();
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  Blend(Material::kOpaque);
  for (auto& item : items) {
    if (!(camera.layers >> item.layer & 1) || !IsInFrustum(all, item.middle, item.halfSize)) continue;
    shader.Set("uMatrix", all * item.toWorld);
    glBindVertexArray(item.mesh->vertexArray);
    glDrawElements(GL_TRIANGLES, GLsizei(item.count), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(size_t(item.first) * 4));
    Count(item.count);
  }
}

void View::DrawSprites(const std::vector<const SpriteBatch*>& batches, const Mat4* canvas) {
  if (!spriteArray) {
    glGenVertexArrays(1, &spriteArray);
    glGenBuffers(1, &spriteBuffer);
    glBindVertexArray(spriteArray);
    glBindBuffer(GL_ARRAY_BUFFER, spriteBuffer);
    struct {
      int size;
      size_t offset;
    } const attributes[] = {{3, offsetof(SpriteVertex, position)},
                            {3, offsetof(SpriteVertex, along)},
                            {2, offsetof(SpriteVertex, corner)},
                            {2, offsetof(SpriteVertex, uv)},
                            {4, offsetof(SpriteVertex, color)}};
    for (int i = 0; i < 5; ++i) {
      glEnableVertexAttribArray(i);
      glVertexAttribPointer(i, attributes[i].size, GL_FLOAT, false, sizeof(SpriteVertex),
                            reinterpret_cast<void*>(attributes[i].offset));
    }
  }
  if (batches.empty()) return;
  std::vector<SpriteVertex> corners;
  for (auto* batch : batches) corners.insert(corners.end(), batch->vertices.begin(), batch->vertices.end());
  glBindVertexArray(spriteArray);
  glBindBuffer(GL_ARRAY_BUFFER, spriteBuffer);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(SpriteVertex)), corners.data(),
               GL_STREAM_DRAW);
  glDisable(GL_CULL_FACE);
  Enable(GL_DEPTH_TEST, !canvas);
  glDepthMask(GL_FALSE);
  int first = 0;
  for (auto* batch : batches) {
    int count = int(batch->vertices.size());
    Shader& shader = Shader::Named(canvas ? "sprite:CANVAS" : batch->lit ? "sprite:LIT" : "sprite");
    shader.Use();
    if (canvas) shader.Set("uCanvas", *canvas);
    shader.Set("uRight", Vec4(facing[0][0], facing[1][0], facing[2][0], 0));
    shader.Set("uUp", Vec4(facing[0][1], facing[1][1], facing[2][1], 0));
    if (auto* picture = shader.Find("uPicture")) gpu::Bind(picture->unit, batch->texture.get());
    if (auto* depth = shader.Find("uSolid")) gpu::Bind(depth->unit, solid.depth), shader.Set("uClip", clip);
    shader.Set("uAdditive", batch->additive ? 1.f : 0.f);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDrawArrays(GL_TRIANGLES, first, count);
    Count(uint32_t(count));
    first += count;
  }
}

void View::DrawScreenCanvases(const Mat4& canvas) {
  for (auto& layer : interface->layers)
    if (!layer.world) DrawCanvas(layer, canvas);
  std::vector<const SpriteBatch*> batches;
  for (auto& batch : sprites)
    if (batch.onCanvas && !batch.vertices.empty()) batches.push_back(&batch);
  DrawSprites(batches, &canvas);
}

// Few batches are, and clipping is a good part of what a pixel of the interface costs.
bool View::IsClipped(const Batch2D& batch, float pixel) const {
  float edge = pixel * 1.1f;  // What is antialiased goes on for a pixel.
  Vec2 low = Vec2(batch.clip) + Vec2(batch.fade) - edge,
       high = Vec2(batch.clip.z, batch.clip.w) - Vec2(batch.fade.z, batch.fade.w) + edge;
  auto* indices = interface->indices.data() + batch.first;
  return std::any_of(indices, indices + batch.count, [&](uint32_t i) {
    Vec2 p = interface->vertices[i].position;
    return p.x < low.x || p.y < low.y || p.x > high.x || p.y > high.y;
  });
}

void View::DrawCanvas(const Layer2D& layer, const Mat4& matrix) {
  if (!canvasArray) {
    glGenVertexArrays(1, &canvasArray);
    glGenBuffers(2, canvasBuffers);
    glBindVertexArray(canvasArray);
    glBindBuffer(GL_ARRAY_BUFFER, canvasBuffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, canvasBuffers[1]);
    struct {
      int size;
      size_t offset;
    } const attributes[] = {{2, offsetof(Vertex2D, position)}, {2, offsetof(Vertex2D, uv)},
                            {2, offsetof(Vertex2D, local)},    {4, offsetof(Vertex2D, shape)},
                            {4, offsetof(Vertex2D, look)},     {4, offsetof(Vertex2D, color)}};
    for (int i = 0; i < 6; ++i) {
      glEnableVertexAttribArray(i);
      glVertexAttribPointer(i, attributes[i].size, i == 5 ? GL_UNSIGNED_BYTE : GL_FLOAT, i == 5,
                            sizeof(Vertex2D), reinterpret_cast<void*>(attributes[i].offset));
    }
  }
  glBindVertexArray(canvasArray);
  if (!std::exchange(canvasUploaded, true)) {
    glBindBuffer(GL_ARRAY_BUFFER, canvasBuffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(interface->vertices.size() * sizeof(Vertex2D)),
                 interface->vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(interface->indices.size() * 4),
                 interface->indices.data(), GL_STREAM_DRAW);
    auto& a = interface->atlas;
    if (a.pixels && a.width) {
      bool fresh = !atlas || atlasWidth != a.width || atlasHeight != a.height;
      if (!atlas) glGenTextures(1, &atlas);
      gpu::Edit(atlas);
      glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
      int top = fresh ? 0 : a.dirtyTop, bottom = fresh ? a.height : std::min(a.dirtyBottom, a.height);
      if (fresh) {
        atlasWidth = a.width, atlasHeight = a.height;
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, a.width, a.height, 0, GL_RED, GL_UNSIGNED_BYTE, a.pixels);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
      } else if (bottom > top) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, a.width, bottom - top, GL_RED, GL_UNSIGNED_BYTE,
                        a.pixels + size_t(top) * a.width);
      }
    }
  }
  glDisable(GL_CULL_FACE);
  Enable(GL_DEPTH_TEST, layer.depthTest);
  glDepthMask(GL_FALSE);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  for (uint32_t i = layer.firstBatch; i < layer.firstBatch + layer.batchCount; ++i) {
    auto& batch = interface->batches[i];
    if (!batch.count) continue;
    std::string name = batch.material ? batch.material->shader : "interface";
    if (batch.boxes) name += batch.boxes == Batch2D::kPlain ? ":PLAIN" : ":SHARP";
    if (batch.texture) name += ":PICTURE";
    if (IsClipped(batch, layer.pixel)) name += ":CLIPPED";
    if (batch.effect.x > 0) name += ":DISSOLVED";
    if (batch.effect.z > 0) name += ":BLURRED";
    Shader& shader = Shader::Named(name);
    SetMaterial(shader, batch.material.get(), false);
    if (auto* glyphs = shader.Find("uAtlas")) gpu::Bind(glyphs->unit, atlas);
    if (auto* picture = shader.Find("uPicture")) gpu::Bind(picture->unit, batch.texture.get());
    shader.Set("uMatrix", matrix);
    shader.Set("uTime", float(std::fmod(Clock::unscaledTime, 3600)));
    shader.Set("uClip", batch.clip);
    shader.Set("uFade", batch.fade);
    shader.Set("uEffect", batch.effect);
    auto& c = batch.effectColor;
    shader.Set("uEffectColor", Vec4(c.r, c.g, c.b, c.a));
    glDrawElements(GL_TRIANGLES, GLsizei(batch.count), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(size_t(batch.first) * 4));
    Count(batch.count);
  }
}
}  // namespace engine
