#include "engine/graphics/effects.h"

#include <GLES3/gl3.h>

#include "engine/core/clock.h"
#include "engine/graphics/shader.h"

namespace engine {
namespace {
// Returns the active effect of that kind, unless the parameter that it can't do without is 0 or not set.
template <class T, class Owner, class Field>
T* Showing(Field Owner::*needed) {
  T* effect = ScreenEffect::Active<T>();
  return effect && effect->*needed ? effect : nullptr;
}
Blur_4Samples* EvenBlur() { return Showing<Blur_4Samples>(&MaskedBlur::_BlurDistance); }
Blur_8Samples* FocusBlur() { return Showing<Blur_8Samples>(&MaskedBlur::_BlurDistance); }

// Hands the parameters of an effect to the shader that is in use. A texture that is not set reads as white.
void WriteParameters(ScreenEffect* effect, Shader& shader, const std::string& prefix = "") {
  if (!effect) return;
  for (auto& parameter : effect->Parameters()) {
    auto* uniform = shader.Find(prefix + parameter.property);
    if (!uniform) continue;
    if (auto* number = std::get_if<float*>(&parameter.value))
      shader.Set(*uniform, *number, 1);
    else if (auto* color = std::get_if<Color*>(&parameter.value))
      shader.Set(uniform->name, Vec4((*color)->r, (*color)->g, (*color)->b, (*color)->a));
    else
      gpu::Bind(uniform->unit, std::get<std::shared_ptr<Texture>*>(parameter.value)->get());
  }
}

void BindSampler(Shader& shader, const char* name, unsigned texture) {
  if (auto* uniform = shader.Find(name)) gpu::Bind(uniform->unit, texture);
}
}  // namespace

bool Effects::NeedDepth() { return FocusBlur(); }

bool Effects::NeedCopy() {
  return EvenBlur() || FocusBlur() || Showing<Pixelate>(&Pixelate::_Pixelate) ||
         Showing<Grayscale>(&Grayscale::blend) || ScreenEffects::exposure != 1;
}

void Effects::Rehearse(const std::function<void()>& draw) {
  auto* focus = ScreenEffect::Active<Blur_8Samples>();
  SpeedLines* lines = nullptr;
  for (auto* effect : ScreenEffect::All())
    if (ScreenEffect::Active<Vignette>() && !lines) lines = dynamic_cast<SpeedLines*>(effect);
  auto blur =
      focus ? std::pair(focus->_BlurDistance, focus->_Mask) : std::pair(0.f, std::shared_ptr<Texture>());
  bool hadLines = lines && lines->active;

  if (focus) focus->_BlurDistance = 1;
  draw();
  for (auto* camera : Camera::All())
    if (focus && camera->silhouettes) focus->_Mask = camera->target;
  if (lines) lines->active = true;
  draw();

  if (focus) std::tie(focus->_BlurDistance, focus->_Mask) = blur;
  if (lines) lines->active = hadLines;
}

void Effects::Forget() {
  for (auto& target : glow) target.Drop();
  for (auto& target : soft) target.Drop();
  stream.Drop();
}

void Effects::DrawPass(const gpu::Target& to, int readsPerPixel) {
  to.Use();
  glDrawArrays(GL_TRIANGLES, 0, 3);
  ++figures.drawCalls;
  figures.effectReads += long(to.width) * to.height * readsPerPixel;
}

void Effects::Resample(const char* shaderName, const gpu::Target& from, const gpu::Target& to, float weight) {
  Shader& shader = Shader::Named(shaderName);
  shader.Use();
  BindSampler(shader, "uPicture", from.color);
  shader.Set("uPixel", Vec4(1.f / float(from.width), 1.f / float(from.height), 0, 0));
  shader.Set("uWeight", weight);
  DrawPass(to, 4);
}

void Effects::Shrink(const char* firstShader, const gpu::Target& scene, gpu::Target* steps, int count) {
  glDisable(GL_BLEND);
  for (int i = 0; i < count; ++i) {
    steps[i].Make(std::max(1, scene.width >> (i + 2)), std::max(1, scene.height >> (i + 2)), 0, false);
    Resample(i ? "glow" : firstShader, i ? steps[i - 1] : scene, steps[i]);
  }
}

// Shrinks the brightest parts of the scene step by step, and adds the steps up again.
void Effects::MakeGlow(const gpu::Target& scene) {
  Shrink("glow:BRIGHT", scene, glow, 4);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE);
  for (int i = 3; i > 0; --i) Resample("glow", glow[i], glow[i - 1], 0.8f);
}

void Effects::Enlarge(const gpu::Target& from, const gpu::Target& to) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from.frame);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.frame);
  glBlitFramebuffer(0, 0, from.width, from.height, 0, 0, to.width, to.height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
  figures.effectReads += long(to.width) * to.height;
}

// Streaming is soft, so a quarter of the size will do.
void Effects::DrawStream(Blur_8Samples& focus, const gpu::Target& scene, const Camera& camera) {
  stream.Make(soft[0].width, soft[0].height, 0, false);
  Shader& shader = Shader::Named("stream");
  shader.Use();
  WriteParameters(&focus, shader);
  BindSampler(shader, "uPicture", soft[0].color);
  BindSampler(shader, "uDepth", scene.depth);
  shader.Set("uFocus",
             Vec4(focus.streaming, ScreenEffects::focusDistance, camera.nearPlane, camera.farPlane));
  shader.Set("uReach", focus._BlurDistance * focus.streaming * 2);
  DrawPass(stream, 10);
}

// Each drop is a small quad, which costs far less than looking for drops in every pixel. The drops show the
// small copy of the scene, so they need no full copy.
void Effects::DrawRain(Rain& rain, const gpu::Target& screen) {
  constexpr float kMostDrops = 40;
  auto use = [&](const char* name) {
    Shader& shader = Shader::Named(name);
    shader.Use();
    WriteParameters(&rain, shader);
    BindSampler(shader, "uPicture", soft[0].color);
    shader.Set("uTime", float(std::fmod(Clock::time, 600)));
    shader.Set("uExposure", ScreenEffects::exposure);
    shader.Set("uWetness", rain.wetness);
  };
  glEnable(GL_BLEND);
  glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
  if (rain._Condensation && rain._CondensationIntensity > 0) {
    use("condensation");
    DrawPass(screen, 1);
  }
  use("raindrops");
  screen.Use();
  glDrawArrays(GL_TRIANGLES, 0, 6 * int(Clamp01(rain.wetness) * kMostDrops));
  ++figures.drawCalls;
}

void Effects::Apply(const gpu::Target& scene, const gpu::Target& screen, const Camera& camera, bool smooth) {
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glDepthMask(GL_FALSE);
  auto* rain = Showing<Rain>(&Rain::wetness);
  if (ScreenEffects::bloom > 0) MakeGlow(scene);
  auto* focus = FocusBlur();
  if (EvenBlur()) {
    Shrink("glow", scene, soft, 3);
    Resample("glow", soft[2], soft[1]);
  } else if (focus || rain) {
    Shrink("glow", scene, soft, 1);
  }
  if (focus) DrawStream(*focus, scene, camera);
  Combine(scene, screen, camera, smooth);
  if (rain) DrawRain(*rain, screen);
}

// Draws all effects but the rain in one pass, with the variant of the shader that has just those.
void Effects::Combine(const gpu::Target& scene, const gpu::Target& screen, const Camera& camera,
                      bool smooth) {
  auto* blur = EvenBlur();
  auto* focus = FocusBlur();
  auto* vignette = Showing<Vignette>(&Vignette::_Vignette);
  auto* lines = Showing<SpeedLines>(&SpeedLines::_FlipbookSprite);
  auto* pixelate = Showing<Pixelate>(&Pixelate::_Pixelate);
  auto* grayscale = Showing<Grayscale>(&Grayscale::blend);
  bool copy = scene.frame != screen.frame;
  bool isStandard = Renderer::CurrentShaderTier() == Renderer::kStandard;
  const struct {
    bool isOn;
    const char* define;
    int reads;  // Texture reads per pixel, for the figures.
  } features[] = {{!copy, "OVERLAY", -1},
                  {ScreenEffects::bloom > 0, "BLOOM", 1},
                  {vignette != nullptr, "VIGNETTE", 1},
                  {lines != nullptr, "LINES", 1},
                  {smooth, "SMOOTH", 8},
                  {smooth && !isStandard, "NARROW", -2},
                  {pixelate != nullptr, "PIXELATE", 0},
                  {blur != nullptr, "BLUR", 3},
                  {focus != nullptr, "FOCUS", 2},
                  {grayscale || ScreenEffects::exposure != 1, "GRADE", 0}};
  std::string name = "effects";
  int reads = 1;
  for (auto& feature : features)
    if (feature.isOn) name += std::string(":") + feature.define, reads += feature.reads;
  if (reads == 0) return;

  Shader& shader = Shader::Named(name);
  shader.Use();
  BindSampler(shader, "uPicture", scene.color);
  BindSampler(shader, "uGlow", glow[0].color);
  BindSampler(shader, "uSoft", soft[0].color);
  BindSampler(shader, "uSofter", soft[1].color);
  BindSampler(shader, "uStream", stream.color);
  BindSampler(shader, "uDepth", scene.depth);
  float w = float(scene.width), h = float(scene.height);
  shader.Set("uPixel", Vec4(1 / w, 1 / h, w, h));
  shader.Set("uTime", float(std::fmod(Clock::unscaledTime, 600)));
  shader.Set("uBloom", ScreenEffects::bloom * (1 - (blur ? 0.8f * blur->_BlurDistance : 0)));
  shader.Set("uExposure", ScreenEffects::exposure);
  shader.Set("_Blend", 0.f);
  if (focus)
    shader.Set("uFocus",
               Vec4(focus->streaming, ScreenEffects::focusDistance, camera.nearPlane, camera.farPlane));
  for (auto* effect : std::initializer_list<ScreenEffect*>{focus, pixelate, vignette, grayscale, lines})
    WriteParameters(effect, shader);
  WriteParameters(blur, shader, "uEven");  // The two blurs have parameters of the same names.
  if (copy) {
    glDisable(GL_BLEND);
  } else {
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_SRC_ALPHA);
  }
  DrawPass(screen, reads);
}
}  // namespace engine
