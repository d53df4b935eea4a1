#pragma once
#include <functional>

#include "engine/graphics/camera.h"
#include "engine/ui/widgets.h"

namespace engine {
// A rectangle's current placement on its canvas.
struct Place {
  Object* object = nullptr;
  Rectangle* rectangle = nullptr;
  const Canvas* canvas = nullptr;
  Affine toCanvas;  // from units counted from its lower left corner
  Vec2 size{0};
  Vec4 clip{-1e6f, -1e6f, 1e6f, 1e6f},
      fade{0};  // of the masks around it and the edges of the screen's canvas
  float alpha = 1;
  Color tint;          // of a pressed button
  float strength = 1;  // Below 1 its colours fade into the background, as for a disabled control.
  bool interactable = true, blocksRaycasts = true;
};

// Visits everything active on the canvases in drawing order, and lays out what needs it. `canvas` is called
// at the start of each canvas, and returns false to skip it.
void WalkCanvases(const std::function<bool(const Canvas&)>& canvas,
                  const std::function<void(const Place&)>& visit);

// Lays out the canvases without drawing; with `unlessDrawn`, only if the last frame was not drawn.
void LayOutCanvases(bool unlessDrawn = false);

// The camera that shows a canvas in the world.
Ref<Camera> CameraOf(const Canvas& canvas);
}  // namespace engine
