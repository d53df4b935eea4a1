// The vertex stage that meshes share: Place() transforms a vertex to world space and adds the nearby lamps.
#include "light.glsl"
varying vec3 vPlace;
varying vec3 vNormal;
varying vec4 vColor;   // w: baked share of the surroundings
varying vec3 vLamps;   // light of the lamps nearby
varying float vSun;    // how much of the sun reaches a car
#ifdef FRAGMENT
// Lowers the gloss where the normal changes fast within a pixel, so that highlights don't sparkle.
float Calm(float gloss, vec3 normal) {
  vec3 bend = fwidth(normal);
  return clamp(-0.35 - 0.1 * log2(dot(bend, bend) + 1e-9), 0.0, gloss);
}

// A soft light on cars that goes with the camera, a little above it, so that they show their shape from every side.
vec3 Fill(vec3 normal, vec3 toEye, float open) {
  float facing = clamp(0.82 * dot(normal, toEye) + 0.57 * normal.y, 0.0, 1.0);
  return (0.3 * vSun * uKey.rgb + 0.6 * uCarSky.rgb) * (facing * facing * open);
}
#endif
#vertex
in vec3 aPosition;
in vec3 aNormal;
in vec2 aUv;
in vec4 aColor;
in vec2 aPart;  // The row in the table of parts, and the ambient occlusion.
uniform mat4 uFromEye;
#ifdef SHADED
uniform sampler2D uShade;  // alpha: the shadows on the road
uniform vec4 uShadeAt;     // from places on the road to it: scale, offset
#endif

float Sunlight() {
#ifdef SHADED
  vec2 below = vPlace.xz - uSunAt.xz * (vPlace.y / uSunAt.y);  // where the same ray meets the road
  // A fifth is left in the shade: the sky alone would turn turquoise into navy.
  return 1.0 - 0.8 * textureLod(uShade, below * uShadeAt.xy + uShadeAt.zw, 0.0).a;
#else
  return 1.0;
#endif
}

void Place() {
  vec4 place = uFromEye * vec4(aPosition, 1.0);
  vPlace = uEye.xyz + place.xyz;
  vNormal = mat3(uFromEye) * aNormal;
  vColor = vec4(aColor.rgb, aPart.y / 255.0);
  gl_Position = uViewProjection * place;
  vLamps = vec3(0);
  for (int i = 0; i < int(uFogFar.w); ++i) {
    vec3 way = uLampAt[i].xyz - vPlace;
    float far = length(way), share = max(1.0 - far / uLampAt[i].w, 0.0);
    way /= max(far, 0.01);
    float beam = smoothstep(uLampTo[i].w, uLampTo[i].w + 0.1, -dot(way, uLampTo[i].xyz));
    vLamps += uLampLight[i].rgb * (share * share * beam * max(dot(normalize(vNormal), way) * 0.8 + 0.2, 0.0));
  }
}
