// What stands beside a strip, in the light of its masts and in its fog. The diffuse tier lights it by the vertex,
// the bump tier by the pixel, and the standard tier adds reflections.
#include "solid.glsl"
varying vec4 vFinish;  // gloss, fog, opacity
varying vec3 vShine;
varying vec3 vShown;
#ifdef LETTERS
varying vec2 vUv;
#endif

vec3 Lit(vec3 N) {
  float open = vColor.a;
  vec3 light = mix(uGround.rgb, uSky.rgb, N.y * 0.5 + 0.5) * open;
  light += uSun.rgb * (max(dot(N, uSunAt.xyz), 0.0) * smoothstep(0.2, 0.6, open));
  light += Masts(vPlace) * (0.35 + 0.65 * max(N.y, 0.0));
  return vColor.rgb * light + vShine;
}

#vertex
uniform vec4 uParts[64];
void main() {
  Place();
#ifdef CLOTH  // It hangs from a bar 4.1 m high.
  float wind = uEye.w * 3.2 + vPlace.z;
  vPlace.z += (4.1 - vPlace.y) * (0.1 * sin(wind - vPlace.x * 4.0 + vPlace.y * 1.5) + 0.08 * sin(wind * 0.37));
  vPlace.x += (4.1 - vPlace.y) * 0.05 * sin(wind * 0.8 + vPlace.y * 2.0);
  vNormal.x += 0.5 * cos(wind - vPlace.x * 4.0 + vPlace.y * 1.5);
  gl_Position = uViewProjection * vec4(vPlace - uEye.xyz, 1.0);
#endif
  vec4 color = uParts[int(aPart.x) * 2], shine = uParts[int(aPart.x) * 2 + 1];
  vColor.rgb *= color.rgb;
  vFinish = vec4(shine.a, FogAt(vPlace), 1.0, 0.0);
#ifdef LETTERS
  vUv = aUv;
#endif
  if (aUv.x < 0.0) {  // A post of that radius. It is at least as wide as a pixel, or it would break up and flicker.
    vec3 up = vec3(uViewProjection[0].y, uViewProjection[1].y, uViewProjection[2].y);
    float radius = max(-aUv.x, 1.5 * gl_Position.w * uScreen.w / length(up));
    gl_Position += uViewProjection * vec4(vNormal * (radius + aUv.x), 0.0);
    shine.rgb *= -aUv.x / radius;
#ifdef WIRE
    vFinish.z = -aUv.x / radius;
#endif
  }
  vShine = vColor.rgb * shine.rgb;
#if TIER == 0
  vShown = Developed(mix(Lit(normalize(vNormal)), uFog.rgb, vFinish.y));
#endif
}

#fragment
out vec4 result;
#ifdef LETTERS
uniform sampler2D _MainTex;
// Four samples side by side, so that a name can still be read when it is seen at a flat angle. The edges are four texels
// wide, and from near they are made as narrow as a pixel.
float Opacity() {
  vec2 right = dFdx(vUv) * 0.25, up = dFdy(vUv), size = vec2(textureSize(_MainTex, 0));
  float sharp = max(4.0 / max(length(right * size), length(up * size)), 1.0), paint = 0.0;
  for (float i = -1.5; i < 2.0; ++i)
    paint += clamp((textureGrad(_MainTex, vUv + right * i, right, up).r - 0.5) * sharp + 0.5, 0.0, 1.0);
  return paint * 0.25;
}
#else
float Opacity() { return vFinish.z; }
#endif

void main() {
#if TIER == 0 && !defined(WATER)
  result = vec4(vShown, Opacity());
#else
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  float fog = vFinish.y;
#ifdef WATER
  N.xz += 0.05 * sin(vPlace.xz * vec2(1.3, 0.9) + sin(vPlace.zx * 0.7) * 2.0 + uEye.w * 1.4);
  fog = FogAt(vPlace);
#endif
  vec3 seen = Lit(N);
#if TIER == 2 || defined(WATER)
  float gloss = vFinish.x, F = 0.04 + 0.5 * Grazing(clamp(dot(N, V), 0.0, 1.0));
  seen += Reflected(reflect(-V, N), 0.8 - 0.5 * gloss) * (F * gloss);
#endif
  result = vec4(Developed(mix(seen, uFog.rgb, fog)), Opacity());
#endif
}
