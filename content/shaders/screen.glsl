// An emissive texture: a big screen, or with ADDED a glow that is added to what lies below it.
#include "solid.glsl"
varying vec2 vUv;
varying float vFog;
#vertex
void main() {
  Place();
  vUv = aUv;
  vFog = FogAt(vPlace);
}
#fragment
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST = vec4(1, 1, 0, 0);
uniform sampler2D _EmissionMap;
uniform vec4 _EmissionMap_ST = vec4(1, 1, 0, 0);
out vec4 result;
void main() {
  vec3 glow = texture(_EmissionMap, vUv * _EmissionMap_ST.xy + _EmissionMap_ST.zw).rgb;
#ifdef ADDED
  result = vec4(glow * (0.55 * (1.0 - vFog) * Outshone()), 0.0);
#else
  vec3 color = texture(_MainTex, vUv * _MainTex_ST.xy + _MainTex_ST.zw).rgb;
  result = vec4(Developed(mix(color * color * uSky.rgb * 0.2 + glow * glow * 1.2, uFog.rgb, vFog)), 1.0);
#endif
}
