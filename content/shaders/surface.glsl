// Cars' parts and things near them. Several parts of a mesh are drawn at once: each has two rows in the table.
#include "solid.glsl"
varying vec4 vFinish;  // metal, gloss, fog
varying vec3 vShine;
#ifdef GRILLE
varying vec3 vOwn;
#endif
#vertex
uniform vec4 uParts[64];

void main() {
  Place();
  vSun = Sunlight();
  vec4 color = uParts[int(aPart.x) * 2], shine = uParts[int(aPart.x) * 2 + 1];
  vColor.rgb *= color.rgb;
  vFinish = vec4(color.a, shine.a, FogAt(vPlace), 0.0);
  vShine = vColor.rgb * shine.rgb;
#ifdef GRILLE
  vOwn = aPosition;
#endif
}

#fragment
out vec4 result;

void main() {
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  if (dot(N, V) < -0.2) N = -N;
  float metal = vFinish.x, gloss = Calm(vFinish.y, vNormal), open = vColor.a;
  float nv = max(dot(N, V), 0.02), lit = smoothstep(0.12, 0.5, open) * vSun;
  float nl = max(dot(N, uKeyAt.xyz), 0.0), nh = max(dot(N, normalize(V + uKeyAt.xyz)), 0.0);
  vec3 color = vColor.rgb;
#ifdef GRILLE
  vec2 cell = vOwn.xy * vec2(38.0, 55.0);
  cell.x += floor(cell.y) * 0.5;
  vec2 inside = abs(fract(cell) - 0.5);
  float pixel = fwidth(vOwn.x) * 38.0 + fwidth(vOwn.y) * 55.0;
  float bar = smoothstep(0.3 - pixel * 0.5, 0.3 + pixel * 0.5, max(inside.x * 1.2, inside.y));
  color += 0.045 * mix(bar, 0.45, clamp(pixel * 0.8 - 0.3, 0.0, 1.0));
#endif
  vec3 F0 = mix(vec3(0.04), color, metal);
  vec3 F = F0 + (1.0 - F0) * (Grazing(nv) * gloss);
  vec3 ambient = mix(uCarGround.rgb, uCarSky.rgb, N.y * 0.5 + 0.5) * open;
  vec3 light = color * (1.0 - metal) * (ambient + vLamps + uKey.rgb * (nl * lit)) + vShine;
  light += Reflected(reflect(-V, N), 1.0 - gloss) * F * mix(0.25, 1.0, open);
  light += uKey.rgb * F * (pow(nh, mix(8.0, 900.0, gloss * gloss)) * mix(0.3, 10.0, gloss) * lit);
  result = vec4(Developed(mix(light, uFog.rgb, vFinish.z)), 1.0);
}
