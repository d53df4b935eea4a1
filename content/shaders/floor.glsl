// The polished floor of a showroom. Its reflection is simpler at a lower TIER.
#include "light.glsl"
varying vec3 vPlace;
#vertex
in vec3 aPosition;
uniform mat4 uFromEye;
void main() {
  vec4 place = uFromEye * vec4(aPosition, 1.0);
  vPlace = uEye.xyz + place.xyz;
  gl_Position = uViewProjection * place;
}
#fragment
#include "mirror.glsl"
uniform sampler2D uGrain;
out vec4 result;
void main() {
  float far = length(vPlace.xz), near = length(vPlace.xz - uEye.xz);
  vec4 grain = texture(uGrain, vPlace.xz / 5.0);
  vec3 seen = mix(uAsphalt.rgb * (0.9 + 0.2 * grain.g), uFog.rgb, smoothstep(1.5, 11.0, far));
  // The lamps overhead light the floor in two long pools.
  vec2 beside = vec2(0.55 * (abs(vPlace.x) - 2.6), 0.09 * max(near - 3.0, 0.0));
  seen += uAsphalt.rgb * vec3(0.9, 0.81, 0.70) * exp(-dot(beside, beside));
  seen = Developed(seen);
#ifdef MIRRORED
  vec4 mirrored = Mirrored((grain.ga - 0.5) * 0.004, 1.2);
  float F = 0.04 + 0.96 * Grazing(max(normalize(uEye.xyz - vPlace).y, 0.01));
  float clear = uWet.x * (0.14 + 0.6 * F) * (1.0 - smoothstep(7.0, 16.0, near));
  seen = seen * (1.0 - clear * mirrored.a) + mirrored.rgb * clear;
#endif
  result = vec4(seen, 1.0);
}
