// The load by which a device is rated: about as much work for each pixel as all the passes of a race together.
varying vec2 vUv;
#vertex
void main() {
  vUv = vec2(float(gl_VertexID & 1) * 2.0, float(gl_VertexID & 2));
  gl_Position = vec4(vUv * 2.0 - 1.0, 0.0, 1.0);
}
#fragment
uniform sampler2D uNoise;
out vec4 result;
void main() {
  vec3 sum = vec3(0.5);
  for (float i = 1.0; i <= 16.0; ++i) sum = pow(sum * 0.5 + 0.5 * texture(uNoise, vUv * i + sum.xy * 0.01).rgb, vec3(0.9));
  result = vec4(sum, 1.0);
}
