// A part that forms out of nothing: it grows along a noise with a glowing edge.
#include "solid.glsl"
#include "noise.glsl"
varying vec3 vOwn;
#vertex
void main() {
  Place();
  vOwn = aPosition;
}
#fragment
uniform vec3 _Color = vec3(0.3);
uniform vec3 _GlowColor = vec3(0.0, 0.59, 1.0);
uniform float _RimPower = 3.0;
uniform float _Visibility = 1.0;
uniform float _DissolveAmount = 0.0;
out vec4 result;
void main() {
  float grain = Noise(vOwn.xy * 9.0 + vOwn.z * 5.0) * 0.65 + Noise(vOwn.zy * 23.0 + vOwn.x * 11.0) * 0.35;
  if (grain < _DissolveAmount) discard;
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  if (dot(N, V) < 0.0) N = -N;
  float nv = max(dot(N, V), 0.0);
  vec3 light = _Color * vColor.rgb * (mix(uCarGround.rgb, uCarSky.rgb, N.y * 0.5 + 0.5) * vColor.a + uKey.rgb * max(dot(N, uKeyAt.xyz), 0.0) + vLamps);
  light += Reflected(reflect(-V, N), 0.2) * (0.3 + 0.7 * Grazing(nv)) * vColor.a;
  float edge = smoothstep(0.1, 0.0, grain - _DissolveAmount) * step(0.001, _DissolveAmount);
  light += _GlowColor * (_Visibility * pow(1.0 - nv * 0.97, max(_RimPower, 0.0)) * 2.0 + edge * 4.0);
  result = vec4(Developed(light), 1.0);
}
