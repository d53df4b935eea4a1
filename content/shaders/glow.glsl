// One step of a blur, from one texture to a smaller or larger one. BRIGHT keeps only the brightest parts.
#include "fullscreen.glsl"
#fragment
uniform sampler2D uPicture;
uniform vec4 uPixel;  // The texel size of uPicture.
uniform float uWeight;
out vec4 result;
void main() {
  vec3 sum = vec3(0);
  for (int i = 0; i < 4; ++i) {
    vec2 corner = vec2(float(i & 1), float(i >> 1)) * 2.0 - 1.0;
    // A camera's texture gets its mipmaps only after the effects.
    vec3 c = textureLod(uPicture, vUv + corner * uPixel.xy, 0.0).rgb;
#ifdef BRIGHT
    float top = max(c.r, max(c.g, c.b));
    c *= smoothstep(0.8, 1.0, top) * (0.35 + 0.65 * smoothstep(0.9, 1.0, top));
#endif
    sum += c;
  }
  result = vec4(sum * (0.25 * uWeight), 1.0);
}
