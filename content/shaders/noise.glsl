uniform sampler2D uNoise;
float Noise(vec2 p) {
  vec2 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return texture(uNoise, (i + f + 0.5) / 256.0).r;
}
float Random(vec2 p) { return textureLod(uNoise, (floor(p) + 0.5) / 256.0, 0.0).r; }
float Random(float x) { return Random(vec2(x, x * 0.37)); }
// It repeats after so many steps, counted from -steps / 2; `first` chooses others.
float Noise(float x, float steps, float first) {
  float i = floor(x), f = x - i, back = floor(steps / 2.0);
  f = f * f * (3.0 - 2.0 * f);
  vec2 at = mod(vec2(i, i + 1.0) + back, steps) - back + first;
  // Between two texels a texture gives only some steps, which show where this decides about a height.
  return mix(Random(vec2(at.x, 0.0)), Random(vec2(at.y, 0.0)), f);
}
float Noise(float x) { return Noise(x, 256.0, 0.0); }
