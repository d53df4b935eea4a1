#include "engine/graphics/mood.h"

#include <GLES3/gl3.h>

#include <map>
#include <pugixml.hpp>
#include <sstream>
#include <utility>

#include "engine/core/log.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/pictures.h"
#include "engine/graphics/shader.h"
#include "engine/storage/files.h"

namespace engine {
namespace {
Mood Read(const pugi::xml_node& node) {
  auto get = [&](const char* name, Vec4 otherwise = Vec4(0)) {
    std::istringstream in(node.attribute(name).value());
    for (int i = 0; i < 4 && in >> otherwise[i]; ++i) {
    }
    return otherwise;
  };
  Mood mood;
  auto& l = mood.light;
  l.sunAt = Vec4(glm::normalize(Vec3(get("sunAt", {0, 1, 0, 0}))), get("shadow").x);
  l.sun = get("sun"), l.sky = get("sky"), l.ground = get("ground");
  l.fog = get("fog"), l.fog.w = get("fogLimit").x;
  l.fogFar = {1 / get("fogDistance", Vec4(1e6f)).x, get("exposure", Vec4(1)).x, 0, 0};
  l.mastLight = get("mastLight"), l.masts = get("masts", {40, 8, 0, 0});
  l.asphalt = get("asphalt"), l.verge = get("verge"), l.lines = get("lines");
  l.wet = {get("wet").x, get("rubber").x, get("cracks").x, 0};
  l.zenith = get("zenith"), l.horizon = get("horizon"), l.low = get("low");
  l.glow = get("glow"), l.glow.w = get("glowSize").x;
  l.accent = get("accent", Vec4(1));
  l.clouds = {get("clouds").x, get("height").x, 0, 0};
  l.bars[0] = get("bars"), l.bars[1] = get("barsRight", l.bars[0]);
  // Cars stand in the light of the masts, which comes from above and behind.
  Vec3 lamps = Vec3(l.mastLight) * l.masts.z;
  l.carSky = l.sky + Vec4(lamps * 0.42f, 0), l.carGround = l.ground + Vec4(lamps * 0.1f, 0);
  // They take on half of the sun's tint: in a red evening, more would hide their own colour.
  float white = glm::dot(Vec3(l.sun), {0.3f, 0.6f, 0.1f});
  l.keyAt = l.sunAt, l.key = 0.5f * (l.sun + Vec4(Vec3(white), 0));
  if (l.masts.z > 0 && l.sunAt.w <= 0) {
    l.keyAt = Vec4(glm::normalize(Vec3(0.35f, 1, -0.45f)), 0);
    l.key += Vec4(lamps * 0.65f, 0);
  }
  mood.indoors = node.attribute("indoors").as_bool();
  mood.sky = mood.indoors ? node.attribute("open") ? "showroom:OPEN" : "showroom"
                          : std::string("sky:SILHOUETTES=") + node.attribute("silhouettes").as_string("0");
  return mood;
}
}  // namespace

Mood& Mood::Named(const std::string& name) {
  static std::map<std::string, Mood> all;
  if (all.empty()) {
    pugi::xml_document file;
    auto result = file.load_file(Files::Content("moods.xml").c_str());
    if (!result) Log::Error(std::string("moods.xml: ") + result.description());
    for (auto node : file.child("moods").children("mood")) all[node.attribute("name").value()] = Read(node);
    all["showroom"].sky = "showroom";
  }
  auto found = all.find(name);
  if (found != all.end()) return found->second;
  Log::ErrorOnce("Mood missing: " + name);
  return all["showroom"];
}

unsigned Mood::Surroundings() {
  if (context != gpu::context) Bake();
  return surroundings;
}

unsigned Mood::Dome() {
  if (context != gpu::context) Bake();
  return dome;
}

void Mood::SetTone(Vec4 curve) {
  if (std::exchange(light.tone, curve) == curve || std::exchange(context, 0) != gpu::context) return;
  glDeleteTextures(1, &surroundings);
  glDeleteTextures(1, &dome);
}

void Mood::Bake() {
  context = gpu::context;
  // The right, down and forward directions of each cube face.
  constexpr float kFaces[6][9] = {{0, 0, -1, 0, -1, 0, 1, 0, 0}, {0, 0, 1, 0, -1, 0, -1, 0, 0},
                                  {1, 0, 0, 0, 0, 1, 0, 1, 0},   {1, 0, 0, 0, 0, -1, 0, -1, 0},
                                  {1, 0, 0, 0, -1, 0, 0, 0, 1},  {-1, 0, 0, 0, -1, 0, 0, 0, -1}};
  constexpr float kRadius[] = {0, 0.05f, 0.13f, 0.28f, 0.5f, 0.8f, 1.2f, 1.6f};
  constexpr int kSide = 128, kDomeSide = 256, kLevels = int(std::size(kRadius));
  int frameBefore;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &frameBefore);
  unsigned frame;
  glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_BLEND);
  glDisable(GL_CULL_FACE);
  bool isRehearsal = glIsEnabled(GL_SCISSOR_TEST);  // What is baked now stays, so it has to be whole.
  glDisable(GL_SCISSOR_TEST);
  auto make = [](int side, int levels) {
    unsigned cube;
    glGenTextures(1, &cube);
    gpu::Edit(cube, GL_TEXTURE_CUBE_MAP);
    glTexStorage2D(GL_TEXTURE_CUBE_MAP, levels, GL_RGBA8, side, side);
    glTexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MIN_FILTER,
                    levels > 1 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    return cube;
  };
  auto draw = [&](const std::string& name, unsigned cube, int side, int level) {
    Shader& shader = Shader::Named(name);
    shader.Use();
    if (auto* noise = shader.Find("uNoise")) gpu::Bind(noise->unit, Pictures::Noise().get());
    if (auto* sharp = shader.Find("uSurroundings")) gpu::Bind(sharp->unit, cube, GL_TEXTURE_CUBE_MAP);
    shader.Set("uRadius", kRadius[level]);
    glViewport(0, 0, side >> level, side >> level);
    for (int face = 0; face < 6; ++face) {
      const float* f = kFaces[face];
      shader.Set("uBack", Mat4(f[0], f[1], f[2], 0, f[3], f[4], f[5], 0, f[6], f[7], f[8], 0, 0, 0, 0, 0));
      glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_CUBE_MAP_POSITIVE_X + face,
                             cube, level);
      glDrawArrays(GL_TRIANGLES, 0, 3);
    }
  };
  gpu::ForgetBindings();
  surroundings = make(kSide, kLevels);
  // Level 0 is read while the blurred levels are drawn.
  glTexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MAX_LEVEL, 0);
  draw(sky + ":BAKE=1", surroundings, kSide, 0);
  for (int level = 1; level < kLevels; ++level) draw("soften", surroundings, kSide, level);
  gpu::Edit(surroundings, GL_TEXTURE_CUBE_MAP);
  glTexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MAX_LEVEL, kLevels - 1);
  if (!indoors) {
    dome = make(kDomeSide, 1);
    draw(sky + ":BAKE=0", dome, kDomeSide, 0);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, unsigned(frameBefore));
  glDeleteFramebuffers(1, &frame);
  if (isRehearsal) glEnable(GL_SCISSOR_TEST);
}
}  // namespace engine
