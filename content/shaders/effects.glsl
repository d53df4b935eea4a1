// Everything over the whole 3D picture. Each effect is a word that is defined when it is on. With OVERLAY the result
// is laid over the picture where it stands (picture * a + rgb), otherwise the picture is read and written anew.
varying vec2 vUv;
#vertex
void main() {
  vUv = vec2(float(gl_VertexID & 1) * 2.0, float(gl_VertexID & 2));
  gl_Position = vec4(vUv * 2.0 - 1.0, 0.0, 1.0);
}

#fragment
uniform sampler2D uPicture;
uniform sampler2D uGlow;
uniform sampler2D uSoft;      // the picture, a little blurred
uniform sampler2D uSofter;    // and more
uniform sampler2D uMask;      // where it is blurred
uniform sampler2D uFrameMask; // a picture's darkness at the edges
uniform sampler2D uDepth;
uniform vec4 uPixel;          // 1 / width, 1 / height, width, height
uniform float uTime;
uniform float uBloom;
uniform float uVignette;
uniform float uLines;
uniform float uRadial;
uniform float uBlur;
uniform float uPixelate;
uniform vec4 uFocus;          // strength, distance, near plane, far plane
uniform float uGrayscale;
uniform float uExposure;
out vec4 result;

float Hash(vec2 p) { return fract(52.9829189 * fract(dot(p, vec2(0.06711056, 0.00583715)))); }

vec4 Over() {
  vec4 over = vec4(0, 0, 0, 1);
  vec2 middle = vUv * 2.0 - 1.0;
#ifdef BLOOM
  vec3 glow = texture(uGlow, vUv).rgb * uBloom;
  over.rgb += glow;
  over.a *= 1.0 - min(max(glow.r, max(glow.g, glow.b)), 0.6);
#endif
#ifdef VIGNETTE
  over *= 1.0 - uVignette * smoothstep(0.35, 1.9, dot(middle, middle));
#endif
#ifdef FRAMEMASK
  vec4 frame = texture(uFrameMask, vUv);
  over = vec4(over.rgb * (1.0 - frame.a) + frame.rgb * frame.a, over.a * (1.0 - frame.a));
#endif
#ifdef LINES  // air that rushes past
  float turn = atan(middle.y, middle.x) * 40.0, far = length(middle);
  float line = Hash(vec2(floor(turn), floor(uTime * 18.0))), core = 1.0 - abs(fract(turn) - 0.5) * 2.0;
  over.rgb += uLines * 0.35 * step(0.72, line) * core * core * smoothstep(0.55 + line * 0.4, 1.5, far);
#endif
  return over;
}

#ifdef SMOOTH  // soft steps along edges
vec3 Smooth(vec2 uv) {
  const vec3 bright = vec3(0.299, 0.587, 0.114);
  vec3 m = texture(uPicture, uv).rgb;
  float nw = dot(texture(uPicture, uv + vec2(-1, -1) * uPixel.xy).rgb, bright);
  float ne = dot(texture(uPicture, uv + vec2(1, -1) * uPixel.xy).rgb, bright);
  float sw = dot(texture(uPicture, uv + vec2(-1, 1) * uPixel.xy).rgb, bright);
  float se = dot(texture(uPicture, uv + vec2(1, 1) * uPixel.xy).rgb, bright), here = dot(m, bright);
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

vec3 Blurred(vec3 sharp, vec2 uv, float amount) {
  vec3 soft = texture(uSoft, uv).rgb;
  return mix(mix(sharp, soft, clamp(amount * 3.0, 0.0, 1.0)), texture(uSofter, uv).rgb, clamp(amount * 1.5 - 0.5, 0.0, 1.0));
}

#ifdef FOCUS  // 0 at the distance that is sharp, below 0 nearer, above 0 beyond
float Apart(vec2 uv) {
  float depth = texture(uDepth, uv).r;
  float far = uFocus.z * uFocus.w / (uFocus.w - depth * (uFocus.w - uFocus.z));
  return 1.0 - uFocus.y / far;
}
#endif

void main() {
#ifdef OVERLAY
  result = Over();
#else
  vec2 uv = vUv, middle = vUv * 2.0 - 1.0;
#ifdef PIXELATE
  vec2 cells = uPixel.zw / mix(1.0, 60.0, uPixelate);
  uv = (floor(uv * cells) + 0.5) / cells;
#endif
  vec3 c = READ(uv);
#ifdef MASK
  float mask = texture(uMask, uv).r;
#else
  float mask = 1.0;
#endif
#ifdef RADIAL
  vec2 away = middle * uRadial * mask * 0.045 * smoothstep(0.1, 1.0, length(middle));
#ifdef FOCUS
  float apart = Apart(uv);
  away *= clamp(max(apart, apart * -0.4) * 3.0 - 0.9, 0.0, 1.0);
#endif
  float start = Hash(gl_FragCoord.xy);
  for (float i = 0.0; i < 6.0; ++i) c += texture(uPicture, uv - away * (i + start)).rgb;
  c /= 7.0;
#endif
#ifdef BLUR
  c = Blurred(c, uv, uBlur * mask);
#endif
#ifdef FOCUS
  c = Blurred(c, uv, clamp(abs(Apart(uv)) * uFocus.x * mask - 0.08, 0.0, 1.0));
#endif
  vec4 over = Over();
  c = c * over.a + over.rgb;
#ifdef GRADE
  c = mix(c, vec3(dot(c, vec3(0.299, 0.587, 0.114))), uGrayscale) * uExposure;
#endif
  result = vec4(c, 1.0);
#endif
}
