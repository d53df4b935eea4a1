// The flat ground of a strip: asphalt with joints, cracks, rubber and lines, the verge beside it, water on both.
#include "light.glsl"
varying vec3 vPlace;
#if TIER < 2
varying vec3 vAhead;  // What rough asphalt mirrors of the surroundings ahead.
#endif
#vertex
in vec3 aPosition;
uniform mat4 uFromEye;
void main() {
  vec4 place = uFromEye * vec4(aPosition, 1.0);
  vPlace = uEye.xyz + place.xyz;
  gl_Position = uViewProjection * place;
#if TIER < 2
  vAhead = Reflected(normalize(vec3(uViewProjection[0].w, 0.1, uViewProjection[2].w)), 0.5);
#endif
}

#fragment
#include "mirror.glsl"
uniform sampler2D uGrain;  // grain, blotches, cracks, hollows
uniform float _Length = 402.336;
uniform vec2 _Roof = vec2(0);  // from where to where along the strip it lies in the shade of one
out vec4 result;

float Line(float x, float halfWidth, float pixel) { return smoothstep(halfWidth + pixel, halfWidth - pixel, abs(x)); }

void main() {
  vec3 toEye = uEye.xyz - vPlace;
  float far = length(toEye), near = clamp(1.0 - far / 45.0, 0.0, 1.0);
  vec2 p = vPlace.xz, pixel = fwidth(p) * 0.8 + 0.003;
  float side = abs(p.x);
  // It is skewed, so that the same crack doesn't come again after every 71 m.
  vec4 fine = vec4(0.5), streaks = vec4(0.5), broad = texture(uGrain, vec2(p.x * 0.043 + p.y * 0.0037, p.y * 0.0141));
#if TIER > 0
  fine = texture(uGrain, p / 2.6);
#endif
#if TIER > 1
  streaks = texture(uGrain, p * vec2(0.55, 0.009));
#endif

  // asphalt
  vec3 color = uAsphalt.rgb * ((0.62 + 0.6 * broad.g) * (0.7 + 0.6 * fine.r));
  float joint = abs(fract(p.y / 12.0) - 0.5) * 12.0;
  color *= 1.0 - 0.35 * uWet.z * smoothstep(0.03 + pixel.y, 0.0, 6.0 - joint);
  color *= 1.0 - 0.55 * uWet.z * broad.b * near;

  // rubber where tyres run, most of it behind the line and on the first metres
  float lane = abs(side - 1.8);
  float rubber = smoothstep(0.46, 0.14, abs(lane - 0.74)) * (0.6 + 0.7 * streaks.g) * uWet.y;
  rubber *= smoothstep(-12.0, -2.0, p.y) * (0.55 + 0.45 * exp(-max(p.y, 0.0) / 70.0));
  rubber = clamp(rubber, 0.0, 1.0);
  color *= (1.0 - 0.74 * rubber) * (1.0 - 0.22 * smoothstep(1.5, 0.9, lane) * uWet.y);

  // lines, worn by wheels
  float inLane = step(side, 3.9);
  float paint = Line(side - 3.9, 0.06, pixel.x) + Line(p.x, 0.05, pixel.x) * step(1.0, p.y) * step(fract(p.y / 6.0), 0.5);
  paint += (Line(p.y - 0.1, 0.1, pixel.y) + Line(p.y + 7.0, 0.04, pixel.y) * 0.8) * inLane;
  paint += Line(mod(p.y, 100.584) - 0.15, 0.1, pixel.y) * inLane * step(20.0, p.y) * 0.8;
  color = mix(color, uLines.rgb * (0.7 + 0.35 * broad.g), clamp(paint, 0.0, 1.0) * (0.92 - 0.35 * rubber) * (0.72 + 0.5 * fine.r));
  vec2 squares = vec2(p.x, p.y - _Length) * 1.25;
  squares = clamp((abs(fract(squares + 0.25) - 0.5) - 0.25) / (pixel * 1.25), -0.5, 0.5);  // Far away they blend.
  color = mix(color, mix(vec3(0.02), uLines.rgb, 0.5 + 2.0 * squares.x * squares.y), Line(p.y - _Length - 0.8, 0.8, pixel.y) * inLane);

  // verge
  float off = smoothstep(5.9, 6.1, side);
  vec3 verge = uVerge.rgb * ((0.55 + 0.9 * broad.g) * (0.65 + 0.7 * mix(0.5, fine.r, near)));
  color = mix(color, verge, off);

  vec3 light = uSky.rgb + uSun.rgb * max(uSunAt.y, 0.0) + Masts(vPlace);
  float open = 1.0 - 0.5 * clamp(min(p.y - _Roof.x, _Roof.y - p.y) * 0.15, 0.0, 1.0) * step(side, 9.6);
  vec3 V = toEye / far;
  float F = 0.03 + 0.97 * Grazing(max(V.y, 0.005));

  // Water stands in hollows and lies as a film on the rest; grain breaks up what it mirrors.
  float pool = smoothstep(0.42, 0.62, broad.a), wet = uWet.x * (0.35 + 0.65 * pool) * (1.0 - off * 0.7);
  vec2 ripple = (vec2(fine.g, fine.a) - 0.5) * (1.0 - 0.85 * pool);
  vec4 mirrored = vec4(0, 0, 0, 0.5);  // Without a mirror, half the sky is taken to be hidden.
  float clear = 0.0;
#ifdef MIRRORED
  mirrored = Mirrored(ripple * vec2(0.03, 0.06) / (1.0 + far * 0.05), mix(3.2, 1.0, pool));
  clear = wet * clamp(F * 1.25 + 0.09, 0.0, 0.62) * (0.75 + 0.5 * fine.r);
#endif
  vec3 R = reflect(-V, normalize(vec3(ripple.x * 0.06, 1.0, ripple.y * 0.06)));
  vec3 seen = color * light * (1.0 - 0.55 * wet);
#if TIER > 1
  vec3 sky = Reflected(R, mix(0.62 - 0.2 * rubber, 0.16, wet));
#else
  vec3 sky = mix(vAhead, uZenith.rgb, V.y * V.y);
#endif
  seen += sky * (F * mix((0.45 + 0.4 * rubber) * (1.0 - 0.8 * off), 1.0, wet) * (1.0 - 0.7 * mirrored.a * wet));
  float fog = (1.0 - exp(-pow(far * uFogFar.x, 1.4))) * uFog.w;
  vec3 shown = Developed(mix(seen * open, uFog.rgb, fog));
  result = vec4(shown * (1.0 - clear * mirrored.a) + mirrored.rgb * clear, 1.0);
}
