#pragma once
#include <future>
#include <memory>

#include "game/models/shape.h"

// Bakes ambient occlusion and contact shadows for models.
namespace game {
// Fills `light` of the vertices: the share of the sky and the ground that each one sees past the blockers.
// Things smaller than their whole size / fineness don't count. It takes all processors, or with `deferred`
// only one.
void BakeLight(const std::vector<engine::Mesh*>& meshes, const Shape& blockers, bool onGround, int fineness,
               std::launch how = std::launch::async);

// The contact shadow under a model. The red channel holds its darkness over the rectangle middle +- half, in
// x and z.
struct GroundShadow {
  static constexpr int kWidth = 128, kHeight = 256;
  Vec2 middle{0}, half{1};
  std::vector<unsigned char> rgba;
};
struct Footprint {
  Vec2 middle, half;
};
GroundShadow CastOnGround(const Shape& shape, const std::vector<Footprint>& tyres);
}  // namespace game
