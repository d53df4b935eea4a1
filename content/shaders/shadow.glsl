// The dark under a car.
#include "solid.glsl"
varying vec2 vUv;
#vertex
void main() {
  Place();
  vUv = aUv;
}
#fragment
uniform sampler2D _MainTex;
out vec4 result;
void main() { result = vec4(0, 0, 0, texture(_MainTex, vUv).r * 0.96); }
