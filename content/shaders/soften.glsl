// What a rough surface reflects: the mean over a cone.
#include "light.glsl"
varying vec3 vToward;
#vertex
uniform mat4 uBack;
void main() {
  vec2 corner = vec2(float(gl_VertexID & 1) * 4.0 - 1.0, float(gl_VertexID & 2) * 2.0 - 1.0);
  vToward = (uBack * vec4(corner, 1.0, 1.0)).xyz;
  gl_Position = vec4(corner, 0.0, 1.0);
}
#fragment
uniform float uRadius;
out vec4 result;
void main() {
  vec3 d = normalize(vToward);
  vec3 a = normalize(abs(d.y) < 0.9 ? cross(d, vec3(0, 1, 0)) : cross(d, vec3(1, 0, 0))), b = cross(d, a);
  vec3 sum = vec3(0);
  float weight = 0.0;
  for (float i = 0.5; i < 96.0; ++i) {
    float f = i / 96.0, far = sqrt(f) * uRadius, turn = i * 2.399963, w = 1.0 - f * 0.8;
    sum += Reflected(normalize(d + (a * cos(turn) + b * sin(turn)) * far), 0.0) * w;
    weight += w;
  }
  result = vec4(sqrt(clamp(sum / (weight * 8.0), 0.0, 1.0)), 1.0);
}
