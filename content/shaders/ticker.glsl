// A running display on a wall along z. Its texture repeats every two metres and reads the same from both sides.
#include "solid.glsl"
varying vec2 vUv;
#vertex
void main() {
  Place();
  vUv = vec2(aPosition.z * aNormal.x * 0.5, 1.0 - aUv.y);
}
#fragment
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST = vec4(1, 1, 0, 0);
out vec4 result;
void main() {
  float lit = texture(_MainTex, vUv * _MainTex_ST.xy + _MainTex_ST.zw).a;
  result = vec4(Developed(vec3(0.004) + vec3(0.07, 0.038, 0.016) * lit), 1.0);
}
