// Things pressed flat along the sun's light.
#include "frame.glsl"
varying vec2 vGround;
#vertex
in vec3 aPosition;
uniform mat4 uFromEye;
void main() {
  vec3 p = (uFromEye * vec4(aPosition, 1.0)).xyz;
  p -= uSunAt.xyz * ((uEye.y + p.y) / uSunAt.y);
  vGround = p.xz;
  gl_Position = uViewProjection * vec4(p, 1.0);
}
#fragment
uniform float uDark;
out vec4 result;
void main() {
  // Where a pixel covers more ground than the shadow of a pole, that shadow would flicker, so it fades before.
  vec2 pixel = fwidth(vGround);
  result = vec4(0, 0, 0, uDark * min(0.55 / max(pixel.x, pixel.y), 1.0));
}
