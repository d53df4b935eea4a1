#include "game/models/paint_job.h"

#include "game/models/design.h"

namespace game {
using engine::Material;
using engine::Texture;

namespace {
void PutPicture(Material& body, const std::string& name, const std::string& path, int number) {
  if (number > 0)
    body.textures[name] = Texture::Load(path + std::to_string(number));
  else
    body.textures.erase(name);
}
}  // namespace

void PaintJob::Put(Material& body) const {
  bool hasPattern = pattern > 0;
  body.floats["_ToggleMainTexture"] = hasPattern;
  PutPicture(body, "_MainTexture", "Decals/CarPaint/CarPaint", pattern);
  body.colors["_MainColor"] = hasPattern ? engine::Color() : main;
  body.colors["_SecondaryColor"] = hasPattern ? engine::Color() : second;
  body.floats["_FresnelPower"] = hasPattern ? 0 : power;
  body.floats["_Metallic"] = metallic;
  body.floats["_Glossiness"] = smoothness;

  const std::string kNames[] = {"Complete", "Hood", "Side"};
  for (int i = 0; i < kLayers; ++i) {
    const Decal& decal = decals[i];
    std::string layer = "_" + kNames[i], picture = layer + "Decal";
    PutPicture(body, picture, "Decals/" + kNames[i] + "/" + kNames[i], decal.number);
    body.SetTextureOffset(picture, decal.offset);
    body.SetTextureScale(picture, engine::Vec2(decal.scale));
    body.colors[layer + "Color"] = decal.color;
    body.floats[layer + "Metallic"] = decal.metallic;
    body.floats[layer + "Glossiness"] = decal.smoothness;
  }
}

PaintJob PaintJob::Stock(int car) {
  Design design = DesignOf(PlanOf(car));
  PaintJob job;
  job.main = design.paint;
  job.second = design.secondPaint;
  job.power = 0.7f;
  job.metallic = design.metallic;
  job.smoothness = 0.95f;
  return job;
}
}  // namespace game
