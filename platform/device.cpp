#include "platform/device.h"

#include <SDL.h>

#include <fstream>

#include "engine/graphics/renderer.h"

namespace platform {
std::string Device::Model() const {
  std::string model;
  std::getline(std::ifstream("/sys/devices/virtual/dmi/id/product_name"), model);
  return model.empty() ? "PC" : model;
}

std::string Device::Language() const {
  SDL_Locale* locales = SDL_GetPreferredLocales();
  std::string language = locales && locales->language ? locales->language : "";
  SDL_free(locales);
  return language;
}

float Device::Dpi() const {
  float dpi = 0;
  return SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0 ? dpi : 0;
}

bool Device::HasTouchScreen() const {
  for (int i = 0; i < SDL_GetNumTouchDevices(); ++i)
    if (SDL_GetTouchDeviceType(SDL_GetTouchDevice(i)) == SDL_TOUCH_DEVICE_DIRECT) return true;
  return false;
}

bool Device::IsOnBattery() const { return SDL_GetPowerInfo(nullptr, nullptr) == SDL_POWERSTATE_ON_BATTERY; }

float Device::TimeTestFrame() const {
  using engine::Renderer;
  return Renderer::CurrentMode() == Renderer::kWindow ? Renderer::TimeTestFrame() : 0;
}
}  // namespace platform
