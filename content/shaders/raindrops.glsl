// Drops on the lens, one quad each. A drop lands, runs down faster and faster and dries. It shows the scene behind
// it upside down.
varying vec2 vCorner, vMiddle;
varying float vWet;
#vertex
uniform sampler2D _RainMask;
uniform float _Speed, uTime;
vec3 Random(vec2 p) { return fract(sin(vec3(dot(p, vec2(12.9, 78.2)), dot(p, vec2(39.3, 11.1)), dot(p, vec2(73.1, 52.2)))) * 4375.85); }
void main() {
  int corner = gl_VertexID % 6;
  float drop = float(gl_VertexID / 6), time = uTime * _Speed * (0.6 + 0.5 * fract(drop * 0.37)) + drop * 0.618, age = fract(time);
  vec3 random = Random(vec2(drop, floor(time)));
  vCorner = vec2(corner == 1 || corner == 2 || corner == 4 ? 1.0 : -1.0, corner == 2 || corner == 4 || corner == 5 ? 1.0 : -1.0);
  vMiddle = vec2(random.x, random.y * 0.85 + age * age * age * 0.35 * random.z);
  vWet = smoothstep(0.0, 0.03, age) * smoothstep(1.0, 0.6, age) * textureLod(_RainMask, vMiddle, 0.0).r;
  vec2 size = (0.008 + 0.016 * random.z * random.z) * vec2(0.5625, 1.1 + 0.7 * age * age);
  gl_Position = vec4((vMiddle + vCorner * size) * 2.0 - 1.0, 0.0, 1.0);
}
#fragment
#include "exposure.glsl"
uniform sampler2D uPicture, _DistortTexture;
uniform float _DistortIntensity;
out vec4 result;
void main() {
  vec4 drop = texture(_DistortTexture, vCorner * 0.5 + 0.5);
  vec2 bend = drop.rg * 2.0 - 1.0;
  vec3 seen = texture(uPicture, vMiddle - bend * vec2(0.5625, 1.0) * _DistortIntensity).rgb;
  result = vec4(Exposed(seen * (1.1 - 0.35 * dot(bend, bend)) + drop.b), drop.a * vWet);
}
