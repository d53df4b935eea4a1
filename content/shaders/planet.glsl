// The planet of the world map by night: land and sea, and with a define its LIGHTS, its CLOUDS, the AIR around it, the
// STARS and the ROUTE from tier to tier.
// _MainTex: red land (0.5 the coast), green relief, blue clouds.
#include "solid.glsl"
varying vec2 vUv;
#vertex
void main() {
  Place();
  vUv = aUv;
}
#fragment
uniform sampler2D _MainTex;
uniform vec3 _SunAt = vec3(0, 1, 0);
out vec4 result;
#ifdef ROUTE
uniform vec3 _Color = vec3(1);
uniform float _Dots = 0.0;
uniform float _Alpha = 1.0;  // of the line; a thin trail of dots remains on the ground
#endif
const vec3 kWarm = vec3(1.0, 0.62, 0.32);

void main() {
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  float day = dot(N, _SunAt);
#ifdef LIGHTS
  vec2 p = vUv * 2.0 - 1.0;
  float shine = max(1.0 - dot(p, p), 0.0) * smoothstep(0.0, 0.25, dot(N, V));
  result = vec4(vec3(1.0, 0.74, 0.46) * vColor.rgb * (shine * 1.3 * mix(1.0, 0.6, smoothstep(-0.1, 0.5, day))), 0.0);
#elif defined(ROUTE)
  float across = abs(vUv.y - 0.5) * 2.0, dots = smoothstep(0.25, 0.15, abs(fract(vUv.x * 40.0) - 0.5));
  float line = smoothstep(0.55, 0.3, across) * mix(1.0, dots, _Dots) * _Alpha;
  float trail = smoothstep(1.0, 0.6, across) * dots * 0.85 * smoothstep(0.5, 0.0, _Alpha);
  float a = max(line, trail) * smoothstep(0.05, 0.3, dot(N, V));  // like the markers at its ends
  result = vec4(pow(_Color, vec3(0.4545)), a);
#elif defined(STARS)
  vec2 p = vUv * 2.0 - 1.0;
  result = vec4(vColor.rgb * max(1.0 - dot(p, p), 0.0), 0.0);
#elif defined(CLOUDS)
  float thick = smoothstep(0.0, 0.9, texture(_MainTex, vUv).b);
  vec3 c = vec3(0.30, 0.31, 0.34) * (0.25 + 0.4 * max(day, 0.0));
  result = vec4(sqrt(c), thick * 0.5);
#elif defined(AIR)  // by how near the ray passes
  vec3 middle = uEye.xyz;
  float pass = length(cross(V, middle));
  vec3 nearest = middle - V * dot(V, middle);
  float sun = smoothstep(-0.55, 0.9, dot(normalize(nearest), _SunAt));
  float thin = exp(-max(pass - 1.0, 0.0) * 26.0) * smoothstep(0.997, 1.001, pass);
  result = vec4(pow(kWarm, vec3(0.6)) * (thin * mix(0.2, 1.0, sun) * 0.62), 0.0);
#else
  vec4 t = texture(_MainTex, vUv);
  float soft = fwidth(t.r) + 0.004, land = smoothstep(0.5 - soft, 0.5 + soft, t.r);
  // Shallow water shines through along the coasts; woods grow low, the high ground is dry, and the poles are white.
  vec3 sea = mix(vec3(0.005, 0.016, 0.036), vec3(0.012, 0.058, 0.082), smoothstep(0.2, 0.5, t.r));
  vec3 ground = mix(vec3(0.036, 0.052, 0.026), vec3(0.125, 0.092, 0.056), smoothstep(0.3, 0.7, t.g));
  ground = mix(ground, vec3(0.20, 0.22, 0.25), smoothstep(0.36, 0.44, abs(vUv.y - 0.5) + 0.1 * (t.g - 0.5)));
  vec3 color = mix(sea, ground, land);
  color += vec3(0.012, 0.011, 0.010) * smoothstep(0.03, 0.0, abs(t.r - 0.51)) * land;
  vec3 light = vec3(0.34, 0.38, 0.50) + vec3(1.0, 0.92, 0.77) * smoothstep(-0.15, 1.0, day);
  float rim = Grazing(max(dot(N, V), 0.0));
  vec3 H = normalize(V + _SunAt);
  color = color * light + kWarm * (rim * 0.1 * smoothstep(-0.4, 0.8, day));
#if TIER == 2
  color += vec3(0.05, 0.055, 0.065) * (pow(max(dot(N, H), 0.0), 40.0) * (1.0 - land) * smoothstep(0.0, 0.3, day));
#endif
  result = vec4(Developed(color), 1.0);
#endif
}
