// A room with lamps: only reflections show the soft one overhead and the two long thin ones beside the car; light bars
// hang on its walls. uLow is the light on the walls as cars mirror them, uGlow the colour of the bars.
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
  vec3 c = uLow.rgb * mix(1.0, 0.1, smoothstep(0.0, 0.42, up)) * (0.55 + 0.75 * side * side);
  c = mix(c, vec3(0.02, 0.021, 0.024), (1.0 - smoothstep(0.0, 0.035, abs(up))) * 0.8);
  float panel = smoothstep(0.82, 0.97, cos(atan(d.x, d.z) * 4.0 + 1.2));
  if (up < 0.0) c = uLow.rgb * mix(0.15, 0.65, exp(up * 3.5)), panel *= 0.25;  // The polished floor mirrors them.
  c += vec3(0.95, 0.97, 1.0) * (0.75 * panel * smoothstep(0.03, 0.07, abs(up)) * smoothstep(0.62, 0.30, abs(up)));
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
#elif defined(OPEN)  // only its lamps are mirrored
void main() { result = vec4(Developed(uZenith.rgb), 1.0); }
#else
void main() {
  vec3 d = normalize(vToward);
  vec3 c = mix(uFog.rgb, uZenith.rgb, smoothstep(0.0, 0.45, d.y));
  // One bar on each wall: bright in its middle, with its light on the wall and a thin long one above it.
  float wall = max(abs(d.x), abs(d.z)), across = min(abs(d.x), abs(d.z)) / wall, e = d.y / wall;
  float end = smoothstep(0.36, 0.24, across), px = fwidth(e);
  float bar = smoothstep(0.0032 + px, 0.0032 - px, abs(e - 0.125)) * end;
  float thin = smoothstep(0.0016 + px, 0.0016 - px, abs(e - 0.145)) * smoothstep(0.8, 0.2, across) * 0.12;
  float halo = exp(-pow((e - 0.12) * 11.0, 2.0)) * smoothstep(0.75, 0.1, across) * 0.02;
  result = vec4(Developed(c + uGlow.rgb * (uGlow.w * (bar + thin + halo))), 1.0);
}
#endif
