// A dark room with lamps that only reflections show: a soft one overhead, two long thin ones beside the car.
#include "light.glsl"
varying vec3 vToward;
#vertex
uniform mat4 uBack;
void main() {
  vec2 corner = vec2(float(gl_VertexID & 1) * 4.0 - 1.0, float(gl_VertexID & 2) * 2.0 - 1.0);
  vToward = (uBack * vec4(corner, 1.0, 1.0)).xyz;
  gl_Position = vec4(corner, 0.99999, 1.0);
}
#fragment
out vec4 result;

float Lamp(vec2 p, vec2 middle, vec2 halfSize, float soft) {
  vec2 q = abs(p - middle) - halfSize;
  return (1.0 - smoothstep(-soft, soft, q.x)) * (1.0 - smoothstep(-soft, soft, q.y));
}

vec3 Around(vec3 d) {
  float up = d.y, side = abs(d.x) / max(length(d.xz), 1e-3);
  vec3 c = mix(vec3(0.30, 0.31, 0.33), vec3(0.030, 0.032, 0.037), smoothstep(0.0, 0.42, up)) * (0.55 + 0.75 * side * side);
  c = mix(c, vec3(0.02, 0.021, 0.024), (1.0 - smoothstep(0.0, 0.035, abs(up))) * 0.8);
  float panel = smoothstep(0.82, 0.97, cos(atan(d.x, d.z) * 4.0 + 1.2));
  c += vec3(0.95, 0.97, 1.0) * (0.75 * panel * smoothstep(0.03, 0.07, up) * smoothstep(0.62, 0.30, up));
  if (up < 0.0) c = mix(vec3(0.045, 0.046, 0.05), vec3(0.20, 0.205, 0.215), exp(up * 3.5));
  if (up > 0.02) {
    vec2 p = d.xz / up;
    c += vec3(1.0, 0.985, 0.96) * (1.25 * Lamp(p, vec2(0), vec2(0.45, 2.0), 0.42));
    c += vec3(0.93, 0.96, 1.0) * (3.4 * Lamp(vec2(abs(p.x), p.y), vec2(0.95, 0), vec2(0.05, 2.6), 0.035));
    c += vec3(1.0, 0.95, 0.9) * (1.5 * Lamp(p, vec2(0, 4.2), vec2(2.2, 0.45), 0.15) + Lamp(p, vec2(0, -4.2), vec2(2.2, 0.45), 0.15));
  }
  return c;
}

#ifdef BAKE
void main() { result = vec4(sqrt(clamp(Around(normalize(vToward)) / 8.0, 0.0, 1.0)), 1.0); }
#else
void main() {
  vec3 d = normalize(vToward);
  result = vec4(Developed(mix(uFog.rgb, uZenith.rgb, smoothstep(0.0, 0.45, d.y))), 1.0);
}
#endif
