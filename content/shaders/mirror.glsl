// The picture of what stands on the ground, seen upside down; alpha says where something stands.
uniform sampler2D uMirror;
vec4 Mirrored(vec2 shift, float blur) {
  vec2 uv = gl_FragCoord.xy * uScreen.zw + shift;
#if TIER < 2
  return textureLod(uMirror, uv, blur * 0.6);
#else
  vec4 sum = textureLod(uMirror, uv, blur);
  sum += textureLod(uMirror, uv + vec2(0.0, 0.006 * blur), blur + 0.5);
  sum += textureLod(uMirror, uv - vec2(0.0, 0.006 * blur), blur + 0.5);
  return sum / 3.0;
#endif
}
