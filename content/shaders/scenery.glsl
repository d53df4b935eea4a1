// What stands beside a strip, in the light of its masts and in its fog.
#include "solid.glsl"
varying vec4 vFinish;  // gloss, fog
varying vec3 vShine;
#vertex
uniform vec4 uParts[64];
void main() {
  Place();
  vec4 color = uParts[int(aPart.x) * 2], shine = uParts[int(aPart.x) * 2 + 1];
  vColor.rgb *= color.rgb;
  vFinish = vec4(shine.a, FogAt(vPlace), 0.0, 0.0);
  vShine = vColor.rgb * shine.rgb;
}
#fragment
out vec4 result;
void main() {
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  if (dot(N, V) < 0.0) N = -N;
  float gloss = vFinish.x, open = vColor.a;
  vec3 light = mix(uGround.rgb, uSky.rgb, N.y * 0.5 + 0.5) * open + vLamps;
  light += uSun.rgb * (max(dot(N, uSunAt.xyz), 0.0) * smoothstep(0.2, 0.6, open));
  light += Masts(vPlace) * (0.35 + 0.65 * max(N.y, 0.0));
  float F = 0.04 + 0.5 * pow(1.0 - max(dot(N, V), 0.0), 5.0);
  vec3 seen = vColor.rgb * light + vShine + Reflected(reflect(-V, N), 0.8 - 0.5 * gloss) * (F * gloss);
  result = vec4(Developed(mix(seen, uFog.rgb, vFinish.y)), 1.0);
}
