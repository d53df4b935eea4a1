#pragma once

namespace game {
// The shader properties that code writes into materials. A material is keyed by name, so the name is the id.
struct MaterialPropertyCache {
  using Id = const char*;
  static constexpr Id toggleMainTexture = "_ToggleMainTexture";
  static constexpr Id mainTexture = "_MainTexture";
  static constexpr Id mainColor = "_MainColor";
  static constexpr Id metallic = "_Metallic";
  static constexpr Id glossiness = "_Glossiness";
  static constexpr Id secondaryColor = "_SecondaryColor";
  static constexpr Id fresnelPower = "_FresnelPower";
  static constexpr Id overCarLightsIntensity = "_OverallLightIntensity";
  static constexpr Id completeDecal = "_CompleteDecal";
  static constexpr Id completeColor = "_CompleteColor";
  static constexpr Id completeMetallic = "_CompleteMetallic";
  static constexpr Id completeGlossiness = "_CompleteGlossiness";
  static constexpr Id hoodDecal = "_HoodDecal";
  static constexpr Id hoodColor = "_HoodColor";
  static constexpr Id hoodMetallic = "_HoodMetallic";
  static constexpr Id hoodGlossiness = "_HoodGlossiness";
  static constexpr Id sideDecal = "_SideDecal";
  static constexpr Id sideColor = "_SideColor";
  static constexpr Id sideMetallic = "_SideMetallic";
  static constexpr Id sideGlossiness = "_SideGlossiness";
  static constexpr Id smoothness = "_Smoothness";
  static constexpr Id trailLenght = "_TrailLenght";
  static constexpr Id visibility = "_Visibility";
  static constexpr Id rimPower = "_RimPower";
  static constexpr Id dissolve = "_DissolveAmount";
  static constexpr Id glowColor = "_GlowColor";
  static constexpr Id blend = "_Blend";
  static constexpr Id color = "_Color";
  static constexpr Id completeToggle = "_CompleteToggle";
  static constexpr Id hoodToggle = "_HoodToggle";
  static constexpr Id sideToggle = "_SideToggle";
  static constexpr Id rpmPosition = "_RpmPosition";
  static constexpr Id shifterPosition = "_ShifterPosition";
  static constexpr Id perfectSize = "_GreenScale";
  static constexpr Id goodSize = "_YellowScale";
  static constexpr Id poorSize = "_RedScale";
  static constexpr Id mainTex = "_MainTex";
  static constexpr Id blurMask = "_BlurMask";
  static constexpr Id blurDistance = "_BlurDistance";
  static constexpr Id vignette = "_Vignette";
  static constexpr Id activateNitro = "_ActivateNitro";
};
}  // namespace game
