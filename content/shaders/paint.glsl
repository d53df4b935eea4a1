// Car paint: a coloured coat that changes with the angle, flakes in it, a clear coat over it, three layers of decals.
#include "solid.glsl"
varying vec3 vOwn;
varying vec3 vOwnNormal;
varying float vFog;
varying float vGap;  // across a gap of a door or lid, 12 mm to each side of its middle at 2; elsewhere 0
varying float vStripe;  // 1 on the satin black stripes of the factory
varying vec3 vGlint;  // the lamps nearby, mirrored in the clear coat
#vertex
void main() {
  Place();
  vSun = Sunlight();
  vOwn = aPosition;
  vOwnNormal = aNormal;
  vFog = FogAt(vPlace);
  vGap = aUv.x;
  vStripe = aUv.y;
  vGlint = vec3(0);
#if TIER > 0
  vec3 R = reflect(normalize(vPlace - uEye.xyz), normalize(vNormal));
  for (int i = 0; i < int(uFogFar.w); ++i) {
    vec3 way = uLampAt[i].xyz - vPlace;
    float far = length(way);
    vGlint += uLampLight[i].rgb * (max(1.0 - far / uLampAt[i].w, 0.0) * pow(max(dot(R, way) / far, 0.0), 24.0));
  }
#endif
}

#fragment
uniform vec3 _MainColor = vec3(1);
uniform vec3 _SecondaryColor = vec3(1);
uniform float _FresnelPower = 0.0;
uniform float _Metallic = 0.0;
uniform float _Glossiness = 0.95;
uniform float _CoatSmoothness = 0.5;  // how much the clear coat mirrors
uniform vec3 _SpecColor = vec3(0);    // an extra, tinted highlight
uniform float _ToggleMainTexture = 0.0;
uniform sampler2D _MainTexture;
uniform vec4 _MainTexture_ST = vec4(1, 1, 0, 0);
uniform sampler2D _CompleteDecal;
uniform vec4 _CompleteDecal_ST = vec4(1, 1, 0, 0);
uniform vec3 _CompleteColor = vec3(1);
uniform float _CompleteMetallic = 0.0;
uniform float _CompleteGlossiness = 0.95;
uniform float _CompleteIsPhoto = 0.0;
uniform sampler2D _HoodDecal;
uniform vec4 _HoodDecal_ST = vec4(1, 1, 0, 0);
uniform vec3 _HoodColor = vec3(1);
uniform float _HoodMetallic = 0.0;
uniform float _HoodGlossiness = 0.95;
uniform float _HoodIsPhoto = 0.0;
uniform sampler2D _SideDecal;
uniform vec4 _SideDecal_ST = vec4(1, 1, 0, 0);
uniform vec3 _SideColor = vec3(1);
uniform float _SideMetallic = 0.0;
uniform float _SideGlossiness = 0.95;
uniform vec4 _Body = vec4(-2.2, 2.2, 0.15, 1.3);  // z of tail and nose, height of sill and roof
uniform vec4 _Body2 = vec4(0.9, 0.8, 0, 0);       // half width, z of the cowl, how far the door is from the middle
// A side view of the body: the occlusion of its right and of its left side, and its smoothness.
uniform sampler2D _AmbientOcclusionRGSmoothnessB;
out vec4 result;

vec3 color;
float metallic, glossiness;

#ifdef TEXTURED
// Where the picture breaks off at an edge of the car, its slope says nothing about its size on the screen.
vec4 Sampled(sampler2D picture, vec2 uv, vec2 scale) {
  vec2 most = 1.5 * abs(scale) * max(length(dFdx(vOwn)), length(dFdy(vOwn))) / (_Body.yw - _Body.xz);
  return textureGrad(picture, vec2(uv.x, 1.0 - uv.y), clamp(dFdx(uv), -most, most), clamp(dFdy(uv), -most, most));
}

void Layer(sampler2D decal, const bool wrapped, vec4 place, vec2 at, float mask, vec3 tint, float metal, float gloss) {
  vec2 uv = at * place.xy + place.zw;
  vec2 inside = step(vec2(0.0), uv) * step(uv, vec2(1.0));
  ivec2 size = textureSize(decal, 0);
  if (size.x > 6 * size.y) uv.x = 0.5 * (uv.x + step(vOwn.x, 0.0));  // a picture for each side of the car
  vec4 texel = wrapped ? Sampled(decal, uv, place.xy) : texture(decal, vec2(uv.x, 1.0 - uv.y));
  vec3 own = min(texel.rgb / max(texel.a, 0.004), 1.0);  // It is premultiplied.
  float a = texel.a * mask * inside.x * inside.y;
  color = mix(color, own * own * tint, a);
  metallic = mix(metallic, metal, a);
  glossiness = mix(glossiness, gloss, a);
}
vec4 Mirrored(vec4 place) { return vec4(place.xy, 1.0 - place.x - place.z, place.w); }

// Up both flanks and on to the middle of the top, which lies `shift` half widths to the car's left.
// Tail and nose have no length to lay it along: there the flanks go on around the corner, mirrored. What stands
// above the roof, such as a scoop, shows the picture's upper edge.
vec2 Wrapped(vec2 side, float shift) {
  float inwards = 1.0 - abs(vOwn.x / _Body2.x + shift), end = smoothstep(0.34, 0.42, abs(side.x - 0.5));
  vec3 n = normalize(vOwnNormal);
  end *= n.y < 0.69 ? smoothstep(0.3, 0.95, abs(n.z) / length(n.xz)) : 0.0;
  float around = sign(0.5 - side.x) * inwards * _Body2.x / (_Body.y - _Body.x);
  return vec2(side.x + end * around, min(0.65 * side.y + 0.35 * inwards * (1.0 - end), 0.99));
}
#endif

float Flake(vec3 p) {
  p = fract(p * vec3(0.1031, 0.1030, 0.0973));
  p += dot(p, p.yxz + 33.33);
  return fract((p.x + p.y) * p.z);
}

// How much of the pixel a gap of 8 mm covers.
float Gap() {
  float pixels = 1.0 / (fwidth(vGap) + 1e-4);
  return clamp((0.333 - abs(vGap - 2.0)) * pixels + 0.5, 0.0, 1.0) * min(0.667 * pixels, 1.0);
}

void main() {
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  if (dot(N, V) < -0.2) N = -N;
  float nv = max(dot(N, V), 0.02);
  metallic = _Metallic;
  glossiness = _Glossiness * (1.0 - 0.6 * vStripe);
  color = mix(_MainColor, _SecondaryColor, 1.0 - pow(nv, 1.5 * _FresnelPower)) * (1.0 - vStripe);

#ifdef TEXTURED
  // No unwrapping: along the car from tail to nose, and up; a side as it is seen from outside.
  vec2 side = (vOwn.zy - _Body.xz) / (_Body.yw - _Body.xz);
  if (_ToggleMainTexture > 0.5) {
    vec2 at = Wrapped(side, 0.0) * _MainTexture_ST.xy + _MainTexture_ST.zw;
    vec4 texel = Sampled(_MainTexture, at, _MainTexture_ST.xy);
    vec3 pattern = texel.rgb + 1.0 - texel.a;  // There is no paint to shine through, only white.
    color *= pattern * pattern;
  }
  // The whole car and the hood are placed from above, nose down; a photo lies on them upright in that view.
  vec2 whole, hood;
  vec4 wholePlace = _CompleteDecal_ST, hoodPlace = _HoodDecal_ST;
  float wholeMask = 1.0, hoodLength = _Body.y - _Body2.y;
  if (_CompleteIsPhoto > 0.5) {
    whole = vec2(0.5 - 2.0 * vOwn.x / (_Body.y - _Body.x), 1.0 - side.x);
    wholeMask = smoothstep(0.05, 0.25, vOwnNormal.y);
  } else {
    float centered = 0.5 - 0.5 * wholePlace.x;
    whole = Wrapped(side, centered - wholePlace.z);
    wholePlace.zw = vec2(2.0 * centered - wholePlace.w, centered);
  }
  if (_HoodIsPhoto > 0.5) {
    hood = 0.5 - vec2(vOwn.x, vOwn.z - _Body2.y - 0.48 * hoodLength) / clamp(0.75 * hoodLength, 0.6, 1.1);
  } else {
    hood = vec2(0.5, 0) + vec2(1.8 * vOwn.x, vOwn.z - _Body2.y) / hoodLength;
    hoodPlace.zw = 1.0 - hoodPlace.xy - hoodPlace.zw;
  }
  side.x -= _Body2.z * side.x * (1.0 - side.x);  // The middle of the picture is for the door, wherever that is.
  if (vOwn.x < 0.0) side.x = 1.0 - side.x;
  vec4 sidePlace = vOwn.x > 0.0 ? Mirrored(_SideDecal_ST) : _SideDecal_ST;
  Layer(_CompleteDecal, true, wholePlace, whole, wholeMask, _CompleteColor, _CompleteMetallic, _CompleteGlossiness);
  // The roof faces up like the hood, and a scoop in the middle of the hood has flanks like the car.
  float hoodMask = smoothstep(0.4, 0.6, vOwnNormal.y) * step(_Body2.y, vOwn.z);
  float sideMask = smoothstep(0.35, 0.6, abs(vOwnNormal.x)) * smoothstep(0.28, 0.45, abs(vOwn.x) / _Body2.x);
  Layer(_HoodDecal, false, hoodPlace, hood, hoodMask, _HoodColor, _HoodMetallic, _HoodGlossiness);
  Layer(_SideDecal, false, sidePlace, side, sideMask, _SideColor, _SideMetallic, _SideGlossiness);
#endif
  color = Undeveloped(color) * vColor.rgb;

  vec3 R = reflect(-V, N);
  float open = vColor.a;
#ifdef OCCLUDED
  vec3 occlusion = texture(_AmbientOcclusionRGSmoothnessB, vec2(0, 1) + vec2(1, -1) * (vOwn.zy - _Body.xz) / (_Body.yw - _Body.xz)).rgb;
  open *= vOwn.x > 0.0 ? occlusion.r : occlusion.g;
  glossiness *= occlusion.b;
#endif
  float lit = smoothstep(0.12, 0.5, open) * vSun;
  float nl = max(dot(N, uKeyAt.xyz), 0.0), nh = max(dot(N, normalize(V + uKeyAt.xyz)), 0.0);
  float sheen = nh * nh;
  sheen *= sheen * sheen, sheen *= sheen * nh * nh;  // nh to the power of 14
  vec3 ambient = mix(uCarGround.rgb, uCarSky.rgb, N.y * 0.5 + 0.5) * open;
  vec3 fill = Fill(N, V, open), falling = ambient + vLamps + fill + uKey.rgb * (nl * lit);
  // Where much light falls, paint would burn out and lose its colour and shape.
  falling /= 1.0 + 0.7 * max(uFogFar.y * dot(falling, vec3(0.3, 0.6, 0.1)) - 0.9, 0.0);
  vec3 light = color * falling * (1.0 - 0.55 * metallic);
  light += 0.03 * fill * fill;  // Its shine in the clear coat gives black cars their shape.
#if TIER == 2
  float flakes = Flake(floor(vOwn * 420.0));
  flakes *= flakes * flakes, flakes *= flakes * flakes, flakes *= flakes;  // to the power of 18
  flakes *= clamp(1.0 - length(fwidth(vOwn)) * 300.0, 0.0, 1.0);
#else
  float flakes = 0.0;
#endif
#if TIER == 0
  vec3 dull = mix(uCarGround.rgb, uCarSky.rgb, R.y * 0.5 + 0.5) * 0.7;
#else
  vec3 dull = Reflected(R, 0.62);
#endif
  float above = 0.75 * smoothstep(0.65, 0.95, V.y);  // From there, the reflected lamps would hide the colours.
  dull = mix(dull, Passing(dull, R), 0.45) * (1.0 - above);
  light += vGlint * open + 0.6 * color * (1.25 * dull + 0.55 * vSun * uKey.rgb * sheen) *
           ((0.25 + 0.75 * metallic) * open * (1.0 + 6.0 * flakes * metallic));
  light += _SpecColor * (sheen * lit);
  float G = Calm(glossiness, vNormal), F = min((0.07 + 0.93 * G * Grazing(nv)) * (0.4 + 1.2 * _CoatSmoothness), 1.0);
  F *= 1.0 - above * mix(0.6, 1.0, G);
  light += F * (Passing(Reflected(R, 0.8 * (1.0 - G)), R) * mix(0.35, 1.0, open) +
                uKey.rgb * (pow(nh, mix(60.0, 1800.0, G * G)) * mix(1.0, 22.0, G) * lit));
  light *= 1.0 - 0.95 * Gap();
  result = vec4(Developed(mix(light, uFog.rgb, vFog)), 1.0);
}
