// The vertex stage of a pass that covers its whole target with one triangle.
varying vec2 vUv;
#vertex
void main() {
  vUv = vec2(float(gl_VertexID & 1) * 2.0, float(gl_VertexID & 2));
  gl_Position = vec4(vUv * 2.0 - 1.0, 0.0, 1.0);
}
