// Mist on the lens.
#include "fullscreen.glsl"
#fragment
uniform sampler2D _Condensation;
uniform float _CondensationIntensity, uWetness, uExposure;
out vec4 result;
void main() {
  result = vec4(vec3(0.55, 0.6, 0.66) * uExposure, texture(_Condensation, vUv).r * _CondensationIntensity * uWetness);
}
