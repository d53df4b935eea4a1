// Rims: the wheel's colour, the caliper's and parts with their own. Turning fast, the spokes run into each other.
#include "solid.glsl"
varying vec3 vFinish;  // metal, gloss, fog
#vertex
uniform vec3 _MainColor = vec3(0.74, 0.75, 0.77);
uniform vec3 _SecondaryColor = vec3(0.6, 0.02, 0.02);
uniform float _Metallic = 1.0;
uniform float _Glossiness = 0.8;
void main() {
  Place();
  vSun = Sunlight();
  vFinish = vec3(1.0, aUv.y, FogAt(vPlace));
  if (aUv.x < 0.5) {
    vColor.rgb *= Undeveloped(_MainColor);
    vFinish.xy = vec2(0.7 * _Metallic, _Glossiness);  // All metal, it would be black in a dark hall.
  } else if (aUv.x < 1.5) {
    vColor.rgb *= Undeveloped(_SecondaryColor);
    vFinish.xy = vec2(0.0, 0.7);
  }
}

#fragment
#ifdef NO_BLEND
const float _Blend = 0.0;
#else
uniform float _Blend = 0.0;
#endif
uniform float _Opacity = 1.0;  // of spokes that turn too fast to be seen
out vec4 result;
void main() {
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  if (dot(N, V) < -0.2) N = -N;
  float metal = vFinish.x, gloss = Calm(vFinish.y, vNormal), open = vColor.a;
  // What turns too fast to be seen shows the mean of spokes and gaps, and shines evenly around the hub.
  vec3 outward = normalize(vec3(N.x * 3.0, N.yz));
  N = normalize(mix(N, outward, _Blend * 0.7));
  open = mix(open, 0.55, _Blend * 0.8);
  float nv = max(dot(N, V), 0.02), lit = smoothstep(0.12, 0.5, open) * vSun;
  float nl = max(dot(N, uKeyAt.xyz), 0.0), nh = max(dot(N, normalize(V + uKeyAt.xyz)), 0.0);
  vec3 color = vColor.rgb;
  vec3 F0 = mix(vec3(0.05), color, metal), F = F0 + (1.0 - F0) * (Grazing(nv) * gloss);
  vec3 ambient = mix(uCarGround.rgb, uCarSky.rgb, N.y * 0.5 + 0.5) * open;
  vec3 light = color * (1.0 - metal) * (ambient * 1.3 + vLamps + Fill(N, V, open) + uKey.rgb * (nl * lit));
  light += Reflected(reflect(-V, N), max(1.0 - gloss, _Blend * 0.6)) * F * mix(0.25, 1.0, open);
  light += uKey.rgb * F * (pow(nh, mix(8.0, 900.0, gloss * gloss)) * mix(0.3, 10.0, gloss) * lit * (1.0 - _Blend));
  result = vec4(Developed(mix(light, uFog.rgb, vFinish.z)), _Opacity);
}
