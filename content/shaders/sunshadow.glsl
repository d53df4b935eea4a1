// Things pressed flat along the sun's light.
#include "frame.glsl"
#vertex
in vec3 aPosition;
uniform mat4 uFromEye;
void main() {
  vec3 p = (uFromEye * vec4(aPosition, 1.0)).xyz;
  p -= uSunAt.xyz * ((uEye.y + p.y) / uSunAt.y);
  gl_Position = uViewProjection * vec4(p, 1.0);
}
#fragment
uniform float uDark;
out vec4 result;
void main() { result = vec4(0, 0, 0, uDark); }
