// Drops on the lens, one quad each. A drop lands, runs down faster and faster and dries; it shows the picture behind
// it upside down.
varying vec2 vCorner, vMiddle;
varying float vWet;
#vertex
uniform float uTime;
vec3 Random(vec2 p) { return fract(sin(vec3(dot(p, vec2(12.9, 78.2)), dot(p, vec2(39.3, 11.1)), dot(p, vec2(73.1, 52.2)))) * 4375.85); }
void main() {
  int corner = gl_VertexID % 6;
  float drop = float(gl_VertexID / 6), time = uTime * (0.25 + 0.2 * fract(drop * 0.37)) + drop * 0.618, age = fract(time);
  vec3 luck = Random(vec2(drop, floor(time)));
  vCorner = vec2(corner == 1 || corner == 2 || corner == 4 ? 1.0 : -1.0, corner == 2 || corner == 4 || corner == 5 ? 1.0 : -1.0);
  vMiddle = vec2(luck.x, luck.y * 0.85 + age * age * age * 0.35 * luck.z);
  vWet = smoothstep(0.0, 0.03, age) * smoothstep(1.0, 0.6, age);
  vec2 size = (0.008 + 0.016 * luck.z * luck.z) * vec2(0.5625, 1.1 + 0.7 * age * age);
  gl_Position = vec4((vMiddle + vCorner * size) * 2.0 - 1.0, 0.0, 1.0);
}
#fragment
uniform sampler2D uPicture;
uniform float uExposure;
out vec4 result;
void main() {
  vec2 p = vCorner * vec2(1.15 - 0.15 * vCorner.y, 1.0);
  float far = length(p);
  vec3 seen = texture(uPicture, vMiddle - p * vec2(0.03, 0.05)).rgb * (1.1 - 0.35 * far * far);
  seen += 0.03 + 0.22 * smoothstep(0.4, 0.0, length(p - vec2(-0.3, -0.4))) + 0.1 * smoothstep(0.5, 0.9, p.y);
  result = vec4(seen * uExposure, smoothstep(1.0, 0.7, far) * vWet * 0.9);
}
