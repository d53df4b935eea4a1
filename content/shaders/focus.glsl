// How far what a pixel shows lies from the sharp distance.
uniform sampler2D uDepth;
uniform vec4 uFocus;  // share of the blur that streams, sharp distance, near plane, far plane

// Returns 0 at the sharp distance, less before it and more behind it.
float Apart(vec2 uv) {
  float depth = texture(uDepth, uv).r;
  float far = uFocus.z * uFocus.w / (uFocus.w - depth * (uFocus.w - uFocus.z));
  return 1.0 - uFocus.y / far;
}
float Streams(float apart) { return clamp(max(apart, apart * -0.4) * 3.0 - 0.9, 0.0, 1.0); }
