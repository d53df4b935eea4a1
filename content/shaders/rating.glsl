// The load by which a device is rated: about as much work for each pixel as all the passes of a race together.
#include "fullscreen.glsl"
#fragment
uniform sampler2D uNoise;
out vec4 result;
void main() {
  vec3 sum = vec3(0.5);
  for (float i = 1.0; i <= 16.0; ++i) sum = pow(sum * 0.5 + 0.5 * texture(uNoise, vUv * i + sum.xy * 0.01).rgb, vec3(0.9));
  result = vec4(sum, 1.0);
}
