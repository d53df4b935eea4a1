#include "frame.glsl"
uniform samplerCube uSurroundings;

vec3 Reflected(vec3 direction, float roughness) {
  vec3 root = textureLod(uSurroundings, direction, roughness * 6.0).rgb;
  return root * root * 8.0;
}

float FogAt(vec3 place) {
  return (1.0 - exp(-pow(distance(place, uEye.xyz) * uFogFar.x, 1.4))) * uFog.w;
}

// The masts' light on the ground below; it falls off to all sides.
vec3 Masts(vec3 place) {
#ifdef MASTS
  float z = mod(place.z + uMasts.x * 0.5, uMasts.x) - uMasts.x * 0.5, sum = 0.0;
  vec2 side = vec2(abs(place.x) - uMasts.y, z);
  for (float i = -1.0; i <= 1.0; ++i) {
    float d = dot(side + vec2(0, i * uMasts.x), side + vec2(0, i * uMasts.x));
    sum += 1.0 / (1.0 + d * 0.012 + d * d * 0.000036);
  }
  return uMastLight.rgb * (uMasts.z * sum);
#else
  return vec3(0);
#endif
}

// From light to the colours of a screen.
vec3 Developed(vec3 x) {
  x *= uFogFar.y;
  x = (x * (2.51 * x + 0.03)) / (x * (2.43 * x + 0.59) + 0.14);
  x = pow(clamp(x, 0.0, 1.0), vec3(0.4545));
#ifdef FRAGMENT
  x += (fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5) / 255.0;  // no bands
#endif
  return x;
}
