uniform sampler2D uNoise;
float Noise(vec2 p) {
  vec2 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return texture(uNoise, (i + f + 0.5) / 256.0).r;
}
float Random(vec2 p) { return textureLod(uNoise, (floor(p) + 0.5) / 256.0, 0.0).r; }
float Random(float x) { return Random(vec2(x, x * 0.37)); }
float Noise(float x) {
  float i = floor(x), f = fract(x);
  f = f * f * (3.0 - 2.0 * f);
  // Between two texels a texture gives only some steps, which show where this decides about a height.
  return mix(Random(vec2(i, 0.0)), Random(vec2(i + 1.0, 0.0)), f);
}
