// Quads that face the camera, or turn about their own direction; over the interface they lie flat.
#include "light.glsl"
varying vec2 vUv;
varying vec4 vColor;
#vertex
in vec3 aPosition;
in vec3 aAlong;
in vec2 aCorner;
in vec2 aUv;
in vec4 aColor;
#ifdef CANVAS
uniform mat4 uCanvas;
#endif
uniform vec4 uRight;
uniform vec4 uUp;
void main() {
  vUv = aUv;
  vColor = aColor;
#ifdef CANVAS
  gl_Position = uCanvas * vec4(aPosition.xy + aCorner, 0.0, 1.0);
#else
  vec3 right = uRight.xyz, up = uUp.xyz;
  if (dot(aAlong, aAlong) > 0.0) {
    up = normalize(aAlong);
    vec3 across = cross(aAlong, uEye.xyz - aPosition);
    right = across / max(length(across), 1e-6);
  }
  vec3 place = aPosition + right * aCorner.x + up * aCorner.y;
#ifdef LIT
  vec3 light = uCarSky.rgb * 0.8 + uCarGround.rgb * 0.3 + uKey.rgb * 0.45;
  vColor.rgb = Developed(mix(pow(max(aColor.rgb, 0.0), vec3(2.2)) * light, uFog.rgb, FogAt(place)));
  // A puff that the camera drives into would veil the whole picture, and so would paper right before it.
  float away = distance(uEye.xyz, aPosition);
  vColor.a *= clamp(min(away / (1.5 * length(aCorner)), away) - 0.6, 0.0, 1.0);
#endif
  gl_Position = uViewProjection * vec4(place - uEye.xyz, 1.0);
#endif
}
#fragment
uniform sampler2D uPicture;
uniform float uAdditive;
out vec4 result;
#ifdef LIT
uniform sampler2D uSolid;
uniform vec4 uClip;
float Metres(float depth) { return uClip.x * uClip.y / (uClip.y - depth * (uClip.y - uClip.x)); }
#endif
void main() {
  vec4 c = vColor * texture(uPicture, vUv);
#ifdef LIT
  // A puff thins out towards what stands in it, which would show a hard edge otherwise.
  float room = Metres(texture(uSolid, gl_FragCoord.xy * uScreen.zw).r) - Metres(gl_FragCoord.z);
  c.a *= clamp(room * 2.0, 0.0, 1.0);
#endif
  result = vec4(c.rgb * c.a, c.a * (1.0 - uAdditive));
}
