// Mist on the lens.
#include "fullscreen.glsl"
#fragment
#include "exposure.glsl"
uniform sampler2D _Condensation;
uniform float _CondensationIntensity, uWetness;
out vec4 result;
void main() {
  result = vec4(Exposed(vec3(0.55, 0.6, 0.66)), texture(_Condensation, vUv).r * _CondensationIntensity * uWetness);
}
