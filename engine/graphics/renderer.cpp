#include "engine/graphics/renderer.h"

namespace engine {
static Renderer::Mode mode = Renderer::kNone;

bool Renderer::Open(Mode wanted, int, int, const std::string&) {
  mode = wanted;
  return true;
}
void Renderer::Close() { mode = kNone; }
Renderer::Mode Renderer::CurrentMode() { return mode; }
void Renderer::Draw() {}
Picture Renderer::ReadBack() { return {}; }
Picture Renderer::ReadBack(const Texture&) { return {}; }
bool Renderer::PumpEvents() { return true; }
void Renderer::Upload(const Mesh&) {}
void Renderer::WarmUp(const std::string&) {}
bool Renderer::IsWarm(const std::string&) { return true; }
void Renderer::SetResolutionScale(float) {}
void Renderer::SetQuality(int) {}
const Renderer::Figures& Renderer::LastFrame() {
  static Figures none;
  return none;
}
void Renderer::AddPass(Pass, std::function<void(const Camera&)>) {}
}  // namespace engine
