// The soft frame, drawn out away from the middle of the view. Its alpha is the mask: how much of it may show.
#include "fullscreen.glsl"
#fragment
#include "focus.glsl"
uniform sampler2D uPicture;
uniform sampler2D _Mask;
uniform float uReach;
out vec4 result;
void main() {
  float mask = texture(_Mask, vUv).r;
  vec2 middle = vUv * 2.0 - 1.0;
  vec2 away = middle * uReach * smoothstep(0.1, 1.0, length(middle)) * mask * Streams(Apart(vUv));
  vec3 sum = vec3(0);
  for (float i = 0.5; i < 8.0; ++i) sum += textureLod(uPicture, vUv - away * i / 8.0, 0.0).rgb;
  result = vec4(sum / 8.0, mask);
}
