// Light that a fast car leaves behind: uv.x runs from the lamp (0) to the end (1).
#include "solid.glsl"
varying vec2 vUv;
#vertex
void main() {
  Place();
  vUv = aUv;
}
#fragment
uniform vec3 _Color = vec3(1.0, 0.03, 0.02);
uniform vec3 _Emission = vec3(1);
uniform float _TrailLenght = 1.0;
uniform float _FadeIn = 0.0;  // the share over which it begins
out vec4 result;
void main() {
  float along = vUv.x / max(_TrailLenght, 0.001), across = abs(vUv.y - 0.5) * 2.0;
  float a = max(1.0 - along, 0.0) * (1.0 - across * across) * min(vUv.x / max(_FadeIn, 0.001), 1.0);
  result = vec4(pow(_Color * _Emission * vColor.rgb, vec3(0.4545)) * (a * a * Outshone()), 0.0);
}
