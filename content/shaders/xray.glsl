// A part in the garage's x-ray view: its own colour and a glow that runs from its rim (power 3) all over it (0). The
// body's hood, sides and the rest can have colours of their own.
#include "solid.glsl"
varying vec3 vOwn;
varying vec3 vOwnNormal;
#vertex
void main() {
  Place();
  vOwn = aPosition;
  vOwnNormal = aNormal;
}
#fragment
uniform vec3 _Color = vec3(0.25);
uniform vec3 _GlowColor = vec3(0.0);
uniform float _RimPower = 3.0;
uniform vec3 _MainColor = vec3(1);
uniform vec3 _HoodColor = vec3(1);
uniform vec3 _SideColor = vec3(1);
uniform vec3 _CompleteColor = vec3(1);
uniform float _HoodToggle = 0.0;
uniform float _SideToggle = 0.0;
uniform float _CompleteToggle = 0.0;
uniform vec4 _Body2 = vec4(0.9, 0.8, 0, 0);
out vec4 result;
void main() {
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  if (dot(N, V) < 0.0) N = -N;
  float nv = max(dot(N, V), 0.0);
#ifdef GHOST  // only a shimmer
  result = vec4(_GlowColor * (0.12 + pow(1.0 - nv, _RimPower)), 1.0);
  return;
#endif
  vec3 color = _Color * _MainColor * vColor.rgb;
  float side = step(0.6, abs(vOwnNormal.x)), hood = (1.0 - side) * step(_Body2.y, vOwn.z);
  color = mix(color, _CompleteColor, _CompleteToggle * (1.0 - side) * (1.0 - hood));
  color = mix(color, _HoodColor, _HoodToggle * hood);
  color = mix(color, _SideColor, _SideToggle * side);
  vec3 light = color * ((0.35 + 0.65 * N.y * N.y) * vColor.a + uKey.rgb * max(dot(N, uKeyAt.xyz), 0.0) * 0.5 + vLamps);
  light += Reflected(reflect(-V, N), 0.4) * (0.08 + 0.5 * pow(1.0 - nv, 4.0)) * mix(0.3, 1.0, vColor.a);
  light += _GlowColor * pow(1.0 - nv * 0.97, max(_RimPower, 0.0)) * 0.9;
  result = vec4(Developed(light), 1.0);
}
