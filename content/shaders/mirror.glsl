// The reflection that PlanarReflections draws. Its alpha is 1 where something is reflected.
uniform sampler2D _ReflectionTex;
vec4 Mirrored(vec2 shift, float blur) {
  vec2 uv = gl_FragCoord.xy * uScreen.zw + shift;
#if TIER < 2
  return textureLod(_ReflectionTex, uv, blur * 0.6 + 1.0);  // Its sharpest level has ragged edges.
#else
  vec4 sum = textureLod(_ReflectionTex, uv, blur);
  sum += textureLod(_ReflectionTex, uv + vec2(0.0, 0.006 * blur), blur + 0.5);
  sum += textureLod(_ReflectionTex, uv - vec2(0.0, 0.006 * blur), blur + 0.5);
  return sum / 3.0;
#endif
}
