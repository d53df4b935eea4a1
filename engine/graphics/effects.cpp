#include "engine/graphics/effects.h"

#include <GLES3/gl3.h>

#include "engine/core/clock.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/shader.h"

namespace engine {
using E = ScreenEffects;

bool Effects::NeedCopy() const {
  return E::blur > 0 || E::radialBlur > 0 || E::pixelate > 0 || E::rain > 0 || E::depthOfField > 0 ||
         E::grayscale > 0 || E::exposure != 1;
}

void Effects::Forget() {
  for (auto& target : glow) target.Drop();
  for (auto& target : soft) target.Drop();
}

// Down through halves and up again; `bright` keeps only what dazzles.
void Effects::Soften(const gpu::Target& scene, bool bright) {
  auto* steps = bright ? glow : soft;
  auto pass = [&](const char* name, const gpu::Target& from, const gpu::Target& to, float weight) {
    Shader& shader = Shader::Named(name);
    shader.Use();
    gpu::Bind(shader.Find("uPicture")->unit, from.color);
    shader.Set("uPixel", Vec4(1.f / float(from.width), 1.f / float(from.height), 0, 0));
    shader.Set("uWeight", weight);
    to.Use();
    glDrawArrays(GL_TRIANGLES, 0, 3);
  };
  int last = bright ? 3 : 2;
  glDisable(GL_BLEND);
  for (int i = 0; i <= last; ++i) {
    steps[i].Make(std::max(1, scene.width >> (i + 2)), std::max(1, scene.height >> (i + 2)), 0, false);
    pass(bright && !i ? "glow:BRIGHT" : "glow", i ? steps[i - 1] : scene, steps[i], 1);
  }
  if (bright) {
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE);
  }
  // The first soft step stays as it is: a little blurred.
  for (int i = last; i > 3 - last; --i) pass("glow", steps[i], steps[i - 1], bright ? 0.8f : 1);
}

void Effects::Enlarge(const gpu::Target& from, const gpu::Target& to) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from.frame);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.frame);
  glBlitFramebuffer(0, 0, from.width, from.height, 0, 0, to.width, to.height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

// Each drop is a small quad, which costs far less than looking for drops in every pixel.
void Effects::DrawRaindrops(const gpu::Target& scene) {
  constexpr float kMostDrops = 36;
  Shader& shader = Shader::Named("raindrops");
  shader.Use();
  gpu::Bind(shader.Find("uPicture")->unit, scene.color);
  shader.Set("uTime", float(std::fmod(Clock::time, 600)));
  shader.Set("uExposure", E::exposure);
  glEnable(GL_BLEND);
  glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
  glDrawArrays(GL_TRIANGLES, 0, 6 * int(Clamp01(E::rain) * kMostDrops));
}

void Effects::Apply(const gpu::Target& scene, const gpu::Target& screen, const Camera* camera, bool smooth) {
  bool copy = scene.frame != screen.frame, bloom = E::bloom > 0;
  bool focus = copy && E::depthOfField > 0 && camera && scene.depth && !scene.samples;
  bool blur = copy && E::blur > 0, radial = copy && E::radialBlur > 0;
  bool isStandard = Renderer::CurrentShaderTier() == Renderer::kStandard;
  std::string name = copy ? "effects" : "effects:OVERLAY";
  const std::pair<bool, const char*> words[] = {{bloom, "BLOOM"},
                                                {E::vignette > 0, "VIGNETTE"},
                                                {bool(E::vignettePicture), "FRAMEMASK"},
                                                {E::speedLines > 0, "LINES"},
                                                {copy && smooth, isStandard ? "SMOOTH" : "SMOOTH:NARROW"},
                                                {copy && E::pixelate > 0, "PIXELATE"},
                                                {radial, "RADIAL"},
                                                {blur, "BLUR"},
                                                {(blur || radial || focus) && E::blurMask, "MASK"},
                                                {focus, "FOCUS"},
                                                {copy && (E::grayscale > 0 || E::exposure != 1), "GRADE"}};
  bool any = copy;
  for (auto& [on, word] : words)
    if (on) name += std::string(":") + word, any = true;
  if (!any) return;

  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glDepthMask(GL_FALSE);
  if (bloom) Soften(scene, true);
  if (blur || focus) Soften(scene, false);
  Shader& shader = Shader::Named(name);
  shader.Use();
  auto bind = [&](const char* uniform, unsigned texture) {
    if (auto* found = shader.Find(uniform)) gpu::Bind(found->unit, texture);
  };
  bind("uPicture", scene.color);
  bind("uGlow", glow[0].color);
  bind("uSoft", soft[0].color);
  bind("uSofter", soft[1].color);
  bind("uDepth", scene.depth);
  if (auto* mask = shader.Find("uMask")) gpu::Bind(mask->unit, E::blurMask.get());
  if (auto* mask = shader.Find("uFrameMask")) gpu::Bind(mask->unit, E::vignettePicture.get());
  float w = float(scene.width), h = float(scene.height);
  shader.Set("uPixel", Vec4(1 / w, 1 / h, w, h));
  shader.Set("uTime", float(std::fmod(Clock::unscaledTime, 600)));
  shader.Set("uBloom", E::bloom * (1 - 0.8f * Clamp01(E::blur)));
  shader.Set("uVignette", E::vignette);
  shader.Set("uLines", E::speedLines);
  shader.Set("uRadial", E::radialBlur);
  shader.Set("uBlur", E::blur);
  shader.Set("uPixelate", E::pixelate);
  if (camera)
    shader.Set("uFocus", Vec4(E::depthOfField, E::focusDistance, camera->nearPlane, camera->farPlane));
  shader.Set("uGrayscale", E::grayscale);
  shader.Set("uExposure", E::exposure);
  screen.Use();
  if (copy) {
    glDisable(GL_BLEND);
  } else {
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_SRC_ALPHA);
  }
  glDrawArrays(GL_TRIANGLES, 0, 3);
  if (copy && E::rain > 0) DrawRaindrops(scene);
}
}  // namespace engine
