// The sky of a location: colours, sun and clouds, once drawn into a cube map (BAKE=0 for the eye, 1 for what things
// reflect), and the band of what stands at the horizon, which needs its sharp edges.
#include "light.glsl"
#include "noise.glsl"
varying vec3 vToward;
#vertex
uniform mat4 uBack;  // From clip space to world directions; for the horizon band, the reverse.
void main() {
#ifdef BAKE
  vec2 corner = vec2(float(gl_VertexID & 1) * 4.0 - 1.0, float(gl_VertexID & 2) * 2.0 - 1.0);
  vToward = (uBack * vec4(corner, 1.0, 1.0)).xyz;
  gl_Position = vec4(corner, 0.0, 1.0);
#else
  int corner = gl_VertexID % 6, segment = gl_VertexID / 6 + (corner == 1 || corner == 2 || corner == 4 ? 1 : 0);
  bool top = corner == 2 || corner == 4 || corner == 5;
  float turn = float(segment) * 6.2831853 / 24.0;
  vToward = vec3(sin(turn), top ? uClouds.y * 1.9 + 0.004 : -0.003, cos(turn));
  gl_Position = uBack * vec4(vToward, 1.0);
  gl_Position.z = gl_Position.w * 0.99999;
#endif
}
#fragment
out vec4 result;

void Put(inout vec4 c, vec3 color, float a) { c = mix(c, vec4(color, 1.0), a); }
float Below(float e, float height, float soft) {
  float above = e - height;
  soft = max(soft, 0.7 * fwidth(above));  // Steep slopes need a soft edge, too.
  return smoothstep(soft, -soft, above);
}

// For walls, where the height changes from one pixel to the next.
float Under(float e, float height) { return clamp((height - e) / fwidth(e) + 0.5, 0.0, 1.0); }

// Noise with so many steps all around the horizon, which closes without a seam straight behind the start.
float Along(float a, float steps, float first) { return Noise(a / 360.0 * steps, steps, first); }

vec3 Sky(vec3 d) {
  vec3 c = mix(uHorizon.rgb, uZenith.rgb, pow(max(d.y, 0.0), 0.42));
  float toSun = max(dot(d, uSunAt.xyz), 0.0);
  c += uGlow.rgb * (uGlow.w * (0.35 * pow(toSun, 5.0) + 0.6 * pow(toSun, 60.0)) + 6.0 * smoothstep(0.9993, 0.9997, toSun));
  if (d.y > 0.01) {
    vec2 p = d.xz / (d.y + 0.12) * 1.1;
    float n = Noise(p) * 0.5 + Noise(p * 2.1 + 3.0) * 0.28 + Noise(p * 4.3 + 7.0) * 0.15 + Noise(p * 9.0) * 0.07;
    float cover = smoothstep(0.62 - uClouds.x * 0.45, 0.95 - uClouds.x * 0.25, n) * smoothstep(0.01, 0.12, d.y);
    vec3 cloud = mix(uHorizon.rgb * 1.05 + uGlow.rgb * (0.10 * uGlow.w), uHorizon.rgb * 0.55 + uZenith.rgb * 0.25, smoothstep(0.45, 0.9, n));
    c = mix(c, cloud, cover * 0.85);
  }

  if (d.y < 0.0) c = mix(uLow.rgb, uHorizon.rgb * 0.8, exp(d.y * 14.0) * 0.6);
  return c;
}

// What stands at the horizon: a is the direction in degrees, e the height over the horizon.
vec4 Horizon(vec3 d) {
  vec4 c = vec4(0);
  float a = atan(d.x, d.z) * 57.2958, e = d.y / max(length(d.xz), 0.05), H = uClouds.y;
#if SILHOUETTES == 1  // trees, two rows
  float h = H * (0.35 + 0.65 * Along(a, 18.0, 0.0) + 0.1 * Along(a, 216.0, 0.0) + 0.12 * Along(a, 972.0, 0.0));
  Put(c, mix(uLow.rgb, uHorizon.rgb, 0.25), Below(e, h * 0.9, 0.0015));
  h = H * 0.55 * (0.3 + 0.7 * Along(a, 47.0, 9.0) + 0.3 * Along(a, 612.0, 0.0) + 0.2 * Along(a, 1800.0, 0.0));
  Put(c, uLow.rgb * 0.8, Below(e, h, 0.0012));
#elif SILHOUETTES == 2  // sheds and cranes
  float q = floor(a / 3.5), h = H * (0.3 + 0.7 * Random(q)) * step(0.35, Random(q + 5.0));
  Put(c, mix(uLow.rgb, uHorizon.rgb, 0.35), Under(e, h));
  q = floor(a / 1.3 + 40.0);
  float crane = H * 2.1 * step(0.93, Random(q + 2.0)), w = abs(fract(a / 1.3) - 0.5);
  vec3 steel = mix(uLow.rgb, uHorizon.rgb, 0.2);
  Put(c, steel, step(e, crane) * step(w, 0.09));
  float arm = step(0.93, max(Random(q + 2.0), max(Random(q + 1.0), Random(q + 3.0))));
  Put(c, steel, step(abs(e - crane * 0.92), 0.004) * arm * step(0.01, crane + H * step(0.93, Random(q + 3.0))));
#elif SILHOUETTES == 3  // table mountains
  float m = smoothstep(0.50, 0.60, Along(a, 31.0, 2.0));
  float h = H * (0.12 + m * (0.62 + 0.2 * Along(a, 11.0, 0.0)) + 0.06 * Along(a, 396.0, 0.0));
  Put(c, mix(uLow.rgb, uHorizon.rgb, 0.45), Below(e, h * 0.75, 0.001));
  m = smoothstep(0.55, 0.62, Along(a, 43.0, 31.0));
  Put(c, uLow.rgb, Below(e, H * (0.06 + m * 0.9 + 0.05 * Along(a, 612.0, 0.0)), 0.001));
#elif SILHOUETTES >= 4  // a city, three rows of towers
  for (int row = 0; row < 3; ++row) {
    float r = float(row), width = row == 0 ? 2.2 : row == 1 ? 3.1 : 4.6, place = a / width + r * 7.3;
    float q = floor(place), f = fract(place);
    float h = H * (0.25 + 0.9 * Random(q + r * 19.0) * Random(q * 1.7 + 3.0)) * (1.3 - 0.3 * r);
    vec2 window = vec2((f - 0.06) / 0.88 * floor(width * 3.0), e * 230.0);  // Only whole ones fit in.
    float lit = step(0.62, Random(floor(window) + q * 13.0)) * step(0.2, fract(window.x)) * step(0.3, fract(window.y));
    lit *= step(0.06, f) * step(f, 0.94) * step(ceil(window.y), h * 230.0);
    vec3 lamp = mix(vec3(1.0, 0.72, 0.38), uAccent.rgb, step(0.8, Random(q + 1.0)));
    vec3 tower = mix(uLow.rgb, uHorizon.rgb, 0.5 - 0.22 * r) + lamp * (lit * (SILHOUETTES == 5 ? 0.75 : 0.28) * (0.4 + 0.3 * r));
  #if SILHOUETTES == 5
    tower += uAccent.brg * (smoothstep(0.05, 0.0, abs(f - 0.04)) * step(0.55, Random(q + 4.0)) * 1.6);
  #endif
    if (e < h) c = vec4(tower, 1.0);
  }
#endif
  return c;
}

// Reflections also show the lamps over the strip, and below the horizon the road in its own light.
vec3 Around(vec3 d) {
  if (d.y < 0.0) {
    vec3 light = uSky.rgb + uSun.rgb * max(uSunAt.y, 0.0) + uMastLight.rgb * (0.7 * uMasts.z);
    return mix(uAsphalt.rgb * light, uHorizon.rgb * 0.8, exp(d.y * 14.0) * 0.6);
  }
  vec4 standing = Horizon(d);
  vec3 c = Sky(d) * (1.0 - standing.a) + standing.rgb;
  if (d.y > 0.08) {
    vec2 p = d.xz / d.y;
    float along = abs(fract(p.y * 0.5) - 0.5);
    c += uBars[p.x > 0.0 ? 1 : 0].rgb * (smoothstep(0.09, 0.03, abs(abs(p.x) - 0.9)) * smoothstep(0.10, 0.05, along));
  }
  return c;
}

void main() {
  vec3 d = normalize(vToward);
#ifndef BAKE
  vec4 c = Horizon(d);
  result = vec4(Developed(c.rgb / max(c.a, 0.001)) * c.a, c.a);
#elif BAKE == 1
  result = vec4(sqrt(clamp(Around(d) / 8.0, 0.0, 1.0)), 1.0);
#else
  result = vec4(Developed(Sky(d)), 1.0);
#endif
}
