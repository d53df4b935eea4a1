// Spectators. The slope is the height of their heads: behind it stand rows of people, each on its own step, and the
// look goes on between them to the next row.
#include "solid.glsl"
#include "noise.glsl"
varying float vFog;
#vertex
void main() {
  Place();
  vFog = FogAt(vPlace);
}
#fragment
out vec4 result;

const float kRow = 0.85, kSeat = 0.56;

// A person at p: across from the middle, up from the step. Alpha: is there somebody.
vec4 Person(vec2 p, vec2 seat, vec2 soft) {
  float who = Random(seat * 1.7 + 3.0), how = Random(seat + 31.0), skin = Random(seat + 57.0);
  if (how < 0.14) return vec4(0);
  p.x += (how - 0.5) * 0.16;
  p.y += (who - 0.5) * 0.14;
  vec3 shirt = who < 0.2 ? vec3(0.20, 0.035, 0.03) : who < 0.42 ? vec3(0.035, 0.06, 0.15) : who < 0.62 ? vec3(0.27, 0.26, 0.25)
             : who < 0.86 ? vec3(0.03, 0.03, 0.034) : vec3(0.26, 0.15, 0.03);
  vec3 tone = mix(vec3(0.07, 0.04, 0.028), vec3(0.33, 0.21, 0.15), skin);
  float s = soft.x + soft.y + 0.012;
  float body = length(max(abs(p - vec2(0.0, 0.42)) - vec2(0.10, 0.28), 0.0)) - 0.09;
  float head = length((p - vec2(0.0, 0.98)) * vec2(1.1, 0.9)) - 0.105;
  float arm = how > 0.86 ? length(max(abs(p - vec2(0.2, 0.95)) - vec2(0.01, 0.2), 0.0)) - 0.035 : 1.0;
  float hair = smoothstep(0.98, 1.05, p.y + abs(p.x) * 0.3);
  vec3 c = mix(shirt, mix(tone, vec3(0.03, 0.02, 0.015) * (0.5 + skin), hair), smoothstep(s, -s, head));
  c *= 0.55 + 0.5 * smoothstep(0.1, 0.9, p.y);
  return vec4(c, max(smoothstep(s, -s, min(body, arm)), smoothstep(s, -s, head)));
}

void main() {
  vec3 N = normalize(vNormal), d = normalize(vPlace - uEye.xyz);
  float outward = vPlace.x > 0.0 ? 1.0 : -1.0, dx = d.x * outward;
  float slope = -N.x * outward / max(N.y, 0.1), x = vPlace.x * outward;
  vec2 px = vec2(fwidth(vPlace.z), fwidth(vPlace.y));
  vec3 seen = vec3(0);
  float clear = 1.0, row = dx > 0.0 ? ceil(x / kRow) : floor(x / kRow);
  for (int i = 0; i < 3; ++i) {
    float t = (row * kRow - x) / (abs(dx) < 0.02 ? 0.02 * sign(dx + 1e-4) : dx);
    vec2 at = vec2(vPlace.z + d.z * t, d.y * t - slope * (row * kRow - x) + 1.12);
    vec2 seat = vec2(floor(at.x / kSeat + row * 0.5), row);
    vec2 local = vec2((fract(at.x / kSeat + row * 0.5) - 0.5) * kSeat, at.y);
    if (at.y < 0.0) break;
    vec4 person = Person(local, seat, px * 0.5);
    seen += person.rgb * (person.a * clear);
    clear *= 1.0 - person.a;
    row += dx > 0.0 ? 1.0 : -1.0;
  }
  seen += vColor.rgb * 0.16 * clear;
  float blur = smoothstep(0.25, 0.9, px.x + px.y);  // far away they run together
  seen = mix(seen, vec3(0.085, 0.072, 0.07) * (0.75 + 0.5 * Random(floor(vec2(vPlace.z * 0.7, x)))), blur);
  vec3 light = mix(uGround.rgb, uSky.rgb, 0.75) * vColor.a + uSun.rgb * (max(dot(N, uSunAt.xyz), 0.0) * 0.8);
  if (uMasts.z > 0.0) light += Masts(vPlace) * 0.75;
  result = vec4(Developed(mix(seen * light, uFog.rgb, vFog)), 1.0);
}
