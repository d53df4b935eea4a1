// The polished floor of a showroom. Its reflection is simpler at a lower TIER.
#include "light.glsl"
varying vec3 vPlace;
#vertex
in vec3 aPosition;
uniform mat4 uWorld;
void main() {
  vec4 place = uWorld * vec4(aPosition, 1.0);
  vPlace = place.xyz;
  gl_Position = uViewProjection * place;
}
#fragment
#include "mirror.glsl"
uniform sampler2D uGrain;
out vec4 result;
void main() {
  vec3 V = normalize(uEye.xyz - vPlace);
  float F = 0.04 + 0.96 * pow(1.0 - max(V.y, 0.01), 5.0), far = length(vPlace.xz);
  vec4 grain = texture(uGrain, vPlace.xz / 5.0);
  vec3 seen = mix(uAsphalt.rgb * (0.9 + 0.2 * grain.g), uFog.rgb, smoothstep(1.5, 11.0, far));
#ifdef MIRRORED
  vec4 mirrored = Mirrored((grain.ga - 0.5) * 0.004, 1.2);
#else
  vec4 mirrored = vec4(0);
#endif
  float near = length(vPlace.xz - uEye.xz);
  float clear = uWet.x * (0.14 + 0.6 * F) * (1.0 - smoothstep(7.0, 16.0, near));
  // The lamps overhead light the floor in two long pools.
  float pool = exp(-pow((abs(vPlace.x) - 2.6) * 0.55, 2.0)) * exp(-pow(max(near - 3.0, 0.0) * 0.09, 2.0));
  seen += uAsphalt.rgb * vec3(1.0, 0.9, 0.78) * (0.9 * pool);
  result = vec4(Developed(seen) * (1.0 - clear * mirrored.a) + mirrored.rgb * clear, 1.0);
}
