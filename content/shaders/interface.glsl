// Everything on a canvas: boxes, discs, rings and arcs as distances, crisp at any scale; glyphs and icons; pictures.
#vertex
in vec2 aPosition;
in vec2 aUv;
in vec2 aLocal;
in vec4 aShape;
in vec4 aLook;
in vec4 aColor;
uniform mat4 uMatrix;
out vec2 vPlace;
out vec2 vUv;
out vec2 vLocal;
flat out vec4 vShape;
flat out vec4 vLook;
flat out vec4 vArc;
out vec4 vColor;

void main() {
  vPlace = aPosition;
  vUv = aUv;
  vLocal = aLocal;
  vShape = aShape;
  vLook = aLook;
  vColor = aColor;
  vArc = vec4(cos(aLook.z), sin(aLook.z), sin(aLook.w), aLook.w > 3.14 ? -2.0 : cos(aLook.w));
  gl_Position = uMatrix * vec4(aPosition, 0.0, 1.0);
}

#fragment
in vec2 vPlace;
in vec2 vUv;
in vec2 vLocal;
flat in vec4 vShape;  // half size, corner radius, stroke
flat in vec4 vLook;   // kind, softness, middle and half width of an arc
flat in vec4 vArc;    // cosine and sine of its middle, sine and cosine of its half width; -2 for a whole circle
in vec4 vColor;
uniform sampler2D uAtlas;
uniform sampler2D uPicture;
uniform vec4 uClip;
uniform vec4 uFade;
uniform vec4 uEffect;  // dissolved share, width of its edge, blur of the picture
uniform vec4 uEffectColor;
out vec4 result;

float Box(vec2 p, vec2 halfSize, float radius) {
  vec2 q = abs(p) - halfSize + radius;
  return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
}

// A ring's part with round ends, or a slice of a disc.
float Arc(vec2 p, float radius, float stroke) {
  p = vec2(abs(p.x * vArc.x - p.y * vArc.y), p.x * vArc.y + p.y * vArc.x);
  vec2 end = vArc.zw;
  float far = length(p);
  bool within = p.y >= end.y * far;
  if (stroke > 0.0) {
    float line = radius - stroke * 0.5;
    return (within ? abs(far - line) : length(p - end * line)) - stroke * 0.5;
  }
  float side = end.y * p.x - end.x * p.y;
  return max(far - radius, within ? min(side, 0.0) - (end.y < -1.0 ? 1e3 : 0.0) : abs(side));
}

float Noise(vec2 p) {
  vec2 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  vec4 corner = vec4(dot(i, vec2(127.1, 311.7)), dot(i + vec2(1, 0), vec2(127.1, 311.7)),
                     dot(i + vec2(0, 1), vec2(127.1, 311.7)), dot(i + vec2(1, 1), vec2(127.1, 311.7)));
  corner = fract(sin(corner) * 43758.5453);
  return mix(mix(corner.x, corner.y, f.x), mix(corner.z, corner.w, f.x), f.y);
}

uniform float _SpriteIndex, _Frames;  // FLIPBOOK: the picture has that many frames side by side
uniform float _Speed, _Tiles;         // PANNER: it repeats that often and is moved by that share of the width

uniform float _Distortion_Amount, _SmokePower, uTime;  // HAZE: a picture on black, seen through hot air

uniform sampler2D _MainTex;  // CAMERA: the image shows this opaque texture and nothing else

vec4 Picture(vec2 uv) {
#ifdef HAZE
  vec2 air = uv * vec2(22.0, 12.0) + vec2(0.0, uTime * 2.0);
  float swirl = Noise(air);
  vec3 light = texture(uPicture, uv + (vec2(swirl, Noise(air + 31.0)) - 0.5) * _Distortion_Amount).rgb;
  float opacity = max(light.r, max(light.g, light.b));
  return vec4(light / max(opacity, 0.004) * (1.0 - _SmokePower * swirl), min(opacity * 1.1, 1.0));
#endif
#ifdef FLIPBOOK
  uv.x = (uv.x + floor(_SpriteIndex)) / _Frames;
#endif
#ifdef PANNER
  uv.x = (uv.x - _Speed) * _Tiles;
#endif
#ifdef PREMULTIPLIED  // as pictures for the paint are
  vec4 texel = texture(uPicture, uv);
  return vec4(texel.rgb / max(texel.a, 0.004), texel.a);
#endif
#ifndef BLURRED
  return texture(uPicture, uv);
#else
  float pixel = max(length(vec2(dFdx(vLocal.x), dFdy(vLocal.x))), 1e-6);
  vec2 unit = vec2(length(vec2(dFdx(uv.x), dFdy(uv.x))), length(vec2(dFdx(uv.y), dFdy(uv.y)))) / pixel;
  float level = log2(max(0.45 * uEffect.z / pixel, 1.0));  // Each sample is as wide as the gaps between them.
  vec4 sum = vec4(0);
  for (int i = 0; i < 16; ++i) {
    float turn = float(i) * 2.39996, far = sqrt((float(i) + 0.5) / 16.0);
    sum += texture(uPicture, uv + vec2(cos(turn), sin(turn)) * far * uEffect.z * unit, level);
  }
  return sum / 16.0;
#endif
}

void main() {
#ifdef CAMERA
  result = vec4(texture(_MainTex, vUv).rgb, 1.0);
  return;
#endif
  vec4 color = vColor;
  float cover = 1.0;
#ifndef SHARP
  float pixel = max(length(vec2(dFdx(vLocal.x), dFdy(vLocal.x))), 1e-5);
#ifdef PLAIN
  const int kind = 0;
  const bool isArc = false;
#else
  int kind = int(vLook.x + 0.5);
  bool isArc = vLook.w > 0.0;
#endif
  if (kind == 1) {
    cover = texture(uAtlas, vUv).r;
    float light = dot(color.rgb, vec3(0.3, 0.6, 0.1));
    cover += cover * (1.0 - cover) * 0.3 * light * light;  // thin strokes of light text would look thinner than dark ones
  } else {
    float d;
    if (isArc) {
      d = Arc(vLocal, vShape.x, vShape.w);
    } else {
      d = Box(vLocal, vShape.xy, vShape.z);
      if (vShape.w > 0.0) d = max(d, -d - vShape.w);
    }
    cover = vLook.y > 0.0 ? smoothstep(0.0, -vLook.y, d) : clamp(0.5 - d / pixel, 0.0, 1.0);
#ifdef PICTURE
    if (kind == 2) color *= Picture(vUv);
#endif
    if (kind == 3) cover *= exp(-4.0 * vUv.x * vUv.x);  // a soft band of light
  }
#endif

#ifdef CLIPPED
  float place = length(vec2(dFdx(vPlace.x), dFdy(vPlace.x)));
  vec4 inside = vec4(vPlace - uClip.xy, uClip.zw - vPlace);
  vec4 edge = clamp(inside / max(uFade, vec4(place)) + vec4(lessThan(uFade, vec4(place))) * 0.5, 0.0, 1.0);
  cover *= edge.x * edge.y * edge.z * edge.w;
#endif

#ifdef DISSOLVED
  {
    float grain = 0.7 * Noise(vPlace / 22.0) + 0.3 * Noise(vPlace / 7.0);
    float gone = uEffect.x * (1.0 + uEffect.y) - uEffect.y;
    float soft = max(fwidth(grain), 1e-4);
    cover *= clamp((grain - gone) / soft + 0.5, 0.0, 1.0);
    color.rgb = mix(uEffectColor.rgb, color.rgb, clamp((grain - gone - uEffect.y) / soft + 0.5, 0.0, 1.0));
  }
#endif
  cover *= color.a;
  // Long dark gradients would show their steps.
  float grain = fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))) - 0.5;
  result = vec4(color.rgb * cover + grain * 0.98 / 255.0 * step(0.002, cover), cover);
}
