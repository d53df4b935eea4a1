// The full-screen effects in one pass; each has a define. With OVERLAY the result is blended over the frame
// (frame * a + rgb). Otherwise the frame is read and written anew.
#include "fullscreen.glsl"
#fragment
#include "exposure.glsl"
#include "focus.glsl"
uniform sampler2D uPicture;
uniform sampler2D uGlow;
uniform sampler2D uSoft, uSofter;  // The frame, blurred a little and a lot.
uniform sampler2D uStream;  // See stream.glsl.
uniform vec4 uPixel;  // 1 / width, 1 / height, width, height
uniform float uTime, uBloom;
// The parameters of the effects; see engine/graphics/screen_effects.h.
uniform sampler2D uEven_Mask, _Vignette, _FlipbookSprite;
uniform float _BlurDistance, uEven_BlurDistance, _Pixelate, _Blend, _Columns, _Rows, _Speed;
uniform vec4 _Color;
out vec4 result;

vec4 Over() {
  vec4 over = vec4(0, 0, 0, 1);
  vec2 middle = vUv * 2.0 - 1.0;
#ifdef BLOOM
  vec3 glow = texture(uGlow, vUv).rgb * uBloom;
  over.rgb += glow;
  over.a *= 1.0 - min(max(glow.r, max(glow.g, glow.b)), 0.6);
#endif
#ifdef VIGNETTE
  vec4 edge = texture(_Vignette, vUv);
  over = vec4(mix(over.rgb, edge.rgb, edge.a), over.a * (1.0 - edge.a));
#endif
#ifdef LINES
  float frame = floor(uTime * _Speed * _Columns), turn = (atan(middle.y, middle.x) / 6.2831853 + 0.5) * 256.0;
  vec2 cell = vec2(mod(frame, _Columns), mod(floor(frame / _Columns), _Rows));
  float line = textureLod(_FlipbookSprite, (cell + vec2((floor(turn) + 0.5) / 256.0, 0.5)) / vec2(_Columns, _Rows), 0.0).r;
  float core = 1.0 - abs(fract(turn) - 0.5) * 2.0;
  over.rgb += _Color.rgb * (_Color.a * step(0.72, line) * core * core * smoothstep(0.55 + line * 0.4, 1.5, length(middle)));
#endif
  return over;
}

#ifdef SMOOTH  // Fast approximate anti-aliasing.
vec3 Smooth(vec2 uv) {
  const vec3 bright = vec3(0.299, 0.587, 0.114);
  // Single texels cost a CPU much less than filtered ones.
  ivec2 at = ivec2(uv * uPixel.zw), a = max(at - 1, 0), b = min(at + 1, ivec2(uPixel.zw) - 1);
  vec3 m = texelFetch(uPicture, at, 0).rgb;
  float nw = dot(texelFetch(uPicture, a, 0).rgb, bright);
  float ne = dot(texelFetch(uPicture, ivec2(b.x, a.y), 0).rgb, bright);
  float sw = dot(texelFetch(uPicture, ivec2(a.x, b.y), 0).rgb, bright);
  float se = dot(texelFetch(uPicture, b, 0).rgb, bright), here = dot(m, bright);
  float low = min(here, min(min(nw, ne), min(sw, se))), high = max(here, max(max(nw, ne), max(sw, se)));
  vec2 along = vec2((sw + se) - (nw + ne), (nw + sw) - (ne + se));
  float least = max((nw + ne + sw + se) * 0.03125, 0.0078125);
  along = clamp(along / (min(abs(along.x), abs(along.y)) + least), -8.0, 8.0) * uPixel.xy;
  vec3 near = 0.5 * (texture(uPicture, uv + along * (1.0 / 3.0 - 0.5)).rgb + texture(uPicture, uv + along * (2.0 / 3.0 - 0.5)).rgb);
#ifdef NARROW  // Two samples fewer leave long, flat edges a little rougher.
  return high - low < 0.04 ? m : near;
#else
  vec3 wide = near * 0.5 + 0.25 * (texture(uPicture, uv - along * 0.5).rgb + texture(uPicture, uv + along * 0.5).rgb);
  float luma = dot(wide, bright);
  return high - low < 0.04 ? m : luma < low || luma > high ? near : wide;
#endif
}
#define READ(uv) Smooth(uv)
#else
#define READ(uv) texture(uPicture, uv).rgb
#endif

void main() {
#ifdef OVERLAY
  result = Over();
#else
  vec2 uv = vUv, middle = vUv * 2.0 - 1.0;
#ifdef PIXELATE
  vec2 cells = uPixel.zw / mix(1.0, 60.0, _Pixelate);
  uv = (floor(uv * cells) + 0.5) / cells;
#endif
  vec3 c = READ(uv);
#ifdef BLUR
  float amount = uEven_BlurDistance * texture(uEven_Mask, uv).r;
  c = mix(mix(c, texture(uSoft, uv).rgb, clamp(amount * 3.0, 0.0, 1.0)), texture(uSofter, uv).rgb, clamp(amount * 1.5 - 0.5, 0.0, 1.0));
#endif
#ifdef FOCUS  // What is near the sharp distance and the middle of the road stays sharp; from the side, all else is soft.
  vec4 stream = texture(uStream, uv);
  float apart = Apart(uv), strength = _BlurDistance * stream.a;
  float way = 0.33 * smoothstep(0.1, 1.0, length(middle)) * length(middle * uPixel.zw) * Streams(apart);
  float streamed = strength * uFocus.x * way - 0.2, soft = strength * (1.0 - uFocus.x) * 24.0 * abs(apart) - 0.24;
  c = mix(c, stream.rgb, clamp(max(streamed, soft), 0.0, 1.0));
#endif
  vec4 over = Over();
  c = c * over.a + over.rgb;
#ifdef GRADE
  c = Exposed(mix(c, vec3(dot(c, vec3(0.299, 0.587, 0.114))), _Blend));
#endif
  result = vec4(c, 1.0);
#endif
}
