// Draws the sky from its baked cube map.
#include "frame.glsl"
varying vec3 vToward;
#vertex
uniform mat4 uBack;  // From clip space to world directions.
void main() {
  vec2 corner = vec2(float(gl_VertexID & 1) * 4.0 - 1.0, float(gl_VertexID & 2) * 2.0 - 1.0);
  vToward = (uBack * vec4(corner, 1.0, 1.0)).xyz;
  gl_Position = vec4(corner, 0.99999, 1.0);
}
#fragment
uniform samplerCube uDome;
out vec4 result;
void main() {
  float dither = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5;
  result = vec4(texture(uDome, vToward).rgb + dither / 255.0, 1.0);
}
