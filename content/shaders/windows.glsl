// Fronts of towers: a grid of windows, some of them lit.
#include "solid.glsl"
#include "noise.glsl"
varying vec3 vOwn;
varying vec3 vOwnNormal;
varying float vFog;
#vertex
void main() {
  Place();
  vOwn = aPosition;
  vOwnNormal = aNormal;
  vFog = FogAt(vPlace);
}
#fragment
uniform vec3 _Emission = vec3(0.55);
out vec4 result;
void main() {
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  if (dot(N, V) < 0.0) N = -N;
  vec2 grid = vec2(abs(vOwnNormal.x) > 0.5 ? vOwn.z : vOwn.x, vOwn.y) * vec2(0.62, 0.36);
  vec2 cell = floor(grid), f = fract(grid), px = fwidth(grid);
  // A wall belongs to the square behind it, also where it stands on the line between two. No window is on such a line.
  float house = Random(floor((vOwn.xz - vOwnNormal.xz) * (0.62 / 16.0)) + 5.0);
  vec2 pane = smoothstep(vec2(0.12, 0.30) - px, vec2(0.12, 0.30) + px, f) * smoothstep(vec2(0.88, 0.92) + px, vec2(0.88, 0.92) - px, f);
  float storey = step(0.86, Random(vec2(cell.y, house * 57.0)));
  float lit = min(step(0.66, Random(cell + house * 97.0)) + storey * 0.8, 1.0) * step(abs(N.y), 0.5);
  vec3 lamp = mix(vec3(1.0, 0.62, 0.26), vec3(0.35, 0.62, 1.0), step(0.7, Random(cell + 3.0)));
  lamp = mix(lamp, uAccent.rgb, storey * 0.7) * _Emission * (0.35 + 0.65 * Random(cell + 9.0)) * (0.55 + 0.45 * f.y);
  vec3 light = mix(uGround.rgb, uSky.rgb, N.y * 0.5 + 0.5) + uSun.rgb * max(dot(N, uSunAt.xyz), 0.0) + Masts(vPlace) * 0.3;
  vec3 seen = vColor.rgb * light + pane.x * pane.y * (Reflected(reflect(-V, N), 0.2) * 0.35 + lamp * lit);
  result = vec4(Developed(mix(seen, uFog.rgb, vFog)), 1.0);
}
