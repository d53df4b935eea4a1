// The uniform block that all shaders share. Light is linear. What is drawn is placed by its way from the eye:
// far down an endless road, rounding would else sink the paint of a wall into it.
#ifndef TIER
#define TIER 2  // 0 diffuse, 1 bump, 2 standard
#endif
layout(std140) uniform Frame {
  mat4 uViewProjection; // of places relative to the eye
  vec4 uEye;            // w: time
  vec4 uScreen;         // width, height, 1 / width, 1 / height
  vec4 uSunAt;          // w: 1 when the sun throws shadows
  vec4 uSun;
  vec4 uSky;
  vec4 uGround;
  vec4 uKeyAt;          // the same for cars, which stand in the light of the masts
  vec4 uKey;
  vec4 uCarSky;
  vec4 uCarGround;
  vec4 uFog;            // w: limit
  vec4 uFogFar;         // 1 / distance, exposure, nothing, how many lamps
  vec4 uMastLight;
  vec4 uMasts;          // step, distance from the middle, strength
  vec4 uAsphalt;
  vec4 uVerge;
  vec4 uLines;
  vec4 uWet;            // wet, rubber, cracks
  vec4 uZenith;
  vec4 uHorizon;
  vec4 uLow;
  vec4 uGlow;           // w: size
  vec4 uAccent;
  vec4 uClouds;         // cover, height of the silhouettes
  vec4 uTone;           // coefficients of the tone curve
  vec4 uBars[2];
  vec4 uLampAt[4];      // w: range
  vec4 uLampLight[4];
  vec4 uLampTo[4];      // where it points; w: cosine of its half angle, -1 for all around
};
