#pragma once
#include <functional>

#include "engine/graphics/camera.h"
#include "engine/ui/widgets.h"

namespace engine {
// A rectangle as it stands on its canvas just now.
struct Place {
  Object* object = nullptr;
  Rectangle* rectangle = nullptr;
  const Canvas* canvas = nullptr;
  Affine toCanvas;  // from units counted from its lower left corner
  Vec2 size{0};
  Vec4 clip{-1e6f, -1e6f, 1e6f, 1e6f}, fade{0};  // of the masks around it
  float alpha = 1;
  Color tint;          // of a pressed button
  float strength = 1;  // below 1 its colours sink into the background: switched off
  bool interactable = true, blocksRaycasts = true;
};

// Goes through all that is active on the canvases, in the order in which it is drawn, and lays out what needs
// it. A canvas of its own begins with `canvas`; false leaves it out.
void WalkCanvases(const std::function<bool(const Canvas&)>& canvas,
                  const std::function<void(const Place&)>& visit);

// Arranges what isn't drawn; with `unlessDrawn` only when the last frame made no picture.
void LayOutCanvases(bool unlessDrawn = false);

// The camera that shows a canvas in the world.
Ref<Camera> CameraOf(const Canvas& canvas);
}  // namespace engine
