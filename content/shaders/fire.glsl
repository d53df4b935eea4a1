// A wall of fire, on the side of a box that faces +x: flames lick up from its foot.
#include "frame.glsl"
#include "noise.glsl"
varying vec2 vFoot;  // metres along the wall, metres up
#vertex
in vec3 aPosition;
uniform mat4 uFromEye;
void main() {
  vFoot = aPosition.zy;
  gl_Position = uViewProjection * (uFromEye * vec4(aPosition, 1.0));
}
#fragment
uniform float _Power = 1.0;  // 0: it is out
uniform float _Opacity = 0.3;  // The flames are so bright that 0.3 of them fills the range of the screen.
uniform float _Height = 2.2;  // metres
out vec4 result;

float Flames(vec2 p, float time) {
  p.x += (Noise(vec2(p.x * 0.9, p.y * 0.8 - time * 1.1)) - 0.5) * 1.1 * p.y;
  float f = Noise(vec2(p.x * 1.3 + 40.0, p.y * 0.7 - time * 1.5)) * 0.55;
  f += Noise(vec2(p.x * 3.1, p.y * 1.5 - time * 2.6)) * 0.3;
  f += Noise(vec2(p.x * 7.0, p.y * 3.4 - time * 4.2)) * 0.15;
  return f;
}

void main() {
  float time = uEye.w * 0.7, up = vFoot.y / _Height;
  float reach = (0.30 + 0.85 * Noise(vFoot.x * 0.7 + time * 0.12) + 0.25 * Noise(vFoot.x * 2.1 - time * 0.3)) * _Power;
  float heat = Flames(vFoot + vec2(20.0, 0.0), time) * 1.15 - up / max(reach, 0.01) * 0.62;
  heat = smoothstep(0.0, 0.95, heat) * smoothstep(0.0, 0.2, _Power);
  vec3 c = mix(vec3(0.62, 0.17, 0.02), vec3(0.92, 0.52, 0.20), heat) * heat;
  c += vec3(0.24, 0.085, 0.02) * exp(-up * 1.3) * _Power;  // its light on the smoke
  c *= _Opacity / 0.3;
  float dither = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5;
  result = vec4(c + dither / 255.0, 1.0);
}
