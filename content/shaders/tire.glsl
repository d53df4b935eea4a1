// Tyres: rubber, with a smooth tread when they turn fast.
#include "solid.glsl"
varying float vFog;
#vertex
void main() {
  Place();
  vFog = FogAt(vPlace);
}
#fragment
uniform vec3 _Color = vec3(0.016);
#ifdef NO_BLEND
const float _Blend = 0.0;
#else
uniform float _Blend = 0.0;
#endif
out vec4 result;
void main() {
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  if (dot(N, V) < -0.2) N = -N;
  float open = mix(vColor.a, 0.7, _Blend * 0.5), nv = max(dot(N, V), 0.02);
  vec3 color = _Color * vColor.rgb;
  vec3 light = color * (mix(uCarGround.rgb, uCarSky.rgb, N.y * 0.5 + 0.5) * open + uKey.rgb * max(dot(N, uKeyAt.xyz), 0.0) * smoothstep(0.12, 0.5, open));
  light += Reflected(reflect(-V, N), 0.78) * ((0.04 + 0.2 * Grazing(nv)) * mix(0.25, 1.0, open));
  result = vec4(Developed(mix(light, uFog.rgb, vFog)), 1.0);
}
