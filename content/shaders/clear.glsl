// Thin glass to look through.
#include "solid.glsl"
#vertex
void main() { Place(); }
#fragment
out vec4 result;
void main() {
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  if (dot(N, V) < 0.0) N = -N;
  float F = 0.05 + 0.95 * Grazing(max(dot(N, V), 0.02));
  vec3 light = Reflected(reflect(-V, N), 0.02) * F;
  result = vec4(Developed(light), clamp(0.28 + dot(light, vec3(0.3)), 0.0, 1.0));
}
