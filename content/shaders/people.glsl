// People who sit and stand beside a strip: one quad each that turns to the camera, or a triangle for those who are
// STILL. Its vertices stand on a line through the feet, and uv is their offset from the feet in metres. The colour is
// the shirt's, its alpha the height.
#include "solid.glsl"
varying vec4 vFigure;  // The position on the figure, its height and its random seed.
// Elbow and hand, from the top of the head.
vec4 ArmDown(float height) { return vec4(0.235, -0.62, height > 1.3 ? vec2(0.215, -0.86) : vec2(0.15, -0.74)); }
#ifndef STILL
varying vec4 vArm;
varying float vStride;
#endif
// Whoever is in the picture is small, so the colours are lit and developed once for each person, not for each pixel.
#vertex
flat out vec3 vShirt, vSkin, vHair, vTrousers;
uniform vec4 _Animation = vec4(0);  // clock, pose, how far the pose is taken
void main() {
  vec3 feet = uEye.xyz + (uFromEye * vec4(aPosition - vec3(0.0, aUv.y, 0.0), 1.0)).xyz;
  float who = fract(sin(dot(aPosition.xz, vec2(12.9898, 78.233))) * 43758.5453), sway = 0.0, hop = 0.0;
  vec2 toEye = normalize(uEye.xz - feet.xz + 1e-4);
#ifndef STILL
  vStride = 0.0;
  float time = _Animation.x, taken = _Animation.z;
  sway = sin(time * (0.8 + who) + who * 40.0) * 0.025 * aUv.y;
  // The poses are those of CrowdAnimator: applause, high applause, arms up, waving, jumping, fists.
  int pose = int(_Animation.y);
  float beat = sin(time * (pose < 3 ? 15.0 : 7.0) + who * 90.0);
  vec4 cheer = pose == 1   ? vec4(0.23, -0.62, 0.07 + 0.05 * beat, -0.46)
               : pose == 2 ? vec4(0.25, -0.24, 0.08 + 0.05 * beat, 0.0)
               : pose == 4 ? vec4(0.25, -0.25, 0.2 + 0.07 * beat, 0.0)
               : pose == 6 ? vec4(0.26, -0.4 + 0.1 * beat, 0.22, -0.14 + 0.13 * beat)
                           : vec4(0.265, -0.25, 0.25, 0.0);
  vArm = mix(ArmDown(aColor.a), cheer, taken);
  hop = taken * (pose == 5 ? abs(beat) * 0.16 : pose == 3 ? 0.05 : 0.0);
#endif
#ifdef WALKING
  vStride = sin(uEye.w * 5.0 + who * 90.0);
  hop = 0.025 * (1.0 - abs(vStride));
#endif
  vPlace = feet + vec3(-toEye.y, 0.0, toEye.x) * (aUv.x + sway) + vec3(0.0, aUv.y + hop, 0.0);
  vFigure = vec4(aUv, aColor.a, who);
  gl_Position = uViewProjection * vec4(vPlace - uEye.xyz, 1.0);

  float open = aPart.y / 255.0, facing = max(dot(mat3(uFromEye) * aNormal, uSunAt.xyz), 0.0);
  vec3 light = mix(uGround.rgb, uSky.rgb, 0.7) * open + Masts(feet) * 0.8;
  light += uSun.rgb * ((0.25 + 0.5 * facing) * smoothstep(0.5, 1.0, open));
  float other = fract(who * 37.0), third = fract(who * 91.0), fog = FogAt(feet);
  vec3 skin = mix(vec3(0.085, 0.045, 0.03), vec3(0.42, 0.25, 0.17), other * other * (3.0 - 2.0 * other));
  vec3 hair = third > 0.8 ? aColor.rgb * 0.8 : mix(vec3(0.012), vec3(0.16, 0.09, 0.04), third * third);
  vec3 trousers = third > 0.7 ? vec3(0.10, 0.09, 0.075) : vec3(0.02, 0.025, 0.04);
  float blend = 0.5 * smoothstep(100.0, 500.0, distance(feet, uEye.xyz));  // Far away they blend into a crowd.
#define SEEN(color) Developed(mix(mix(color, vec3(0.10, 0.09, 0.09), blend) * light, uFog.rgb, fog))
  vShirt = SEEN(aColor.rgb), vSkin = SEEN(skin), vHair = SEEN(hair), vTrousers = SEEN(trousers);
}
#fragment
flat in vec3 vShirt, vSkin, vHair, vTrousers;
out vec4 result;

// The square of the distance from the middle of a limb.
float Limb(vec2 p, vec2 from, vec2 to) {
  vec2 way = to - from, off = p - from - way * clamp(dot(p - from, way) / dot(way, way), 0.0, 1.0);
  return dot(off, off);
}

void main() {
  float height = vFigure.z, who = vFigure.w;
  vec2 p = vec2(vFigure.x, vFigure.y - height);  // from the top of the head
  float side = abs(p.x), soft = 0.3 * fwidth(vFigure.y);
  vec2 q = vec2(side, p.y), face = (p + vec2(0.0, 0.13)) * vec2(1.25, 1.0);
  bool stands = height > 1.3;

#define WITHIN(square, radius) ((square) < ((radius) + soft) * ((radius) + soft))
  bool head = WITHIN(dot(face, face), 0.118);
#ifdef STILL  // With the arms down, one broad shape holds them and the torso.
  vec2 hand = ArmDown(height).zw, off = max(abs(vec2(side + 0.18 * (p.y + 0.6), p.y + 0.565)) - vec2(0.14, 0.17), 0.0);
  bool body = WITHIN(dot(off, off), 0.105), arms = body && side > 0.17 && p.y < -0.42;
  bool torso = body && !arms || side < 0.055 && abs(p.y + 0.22) < 0.09;
  bool legs = p.y < -0.8 && abs(side - 0.09) < 0.08 + soft;
#else
  vec2 elbow = vArm.xy, hand = vArm.zw;
  bool torso = WITHIN(Limb(q, vec2(0.055, -0.36), vec2(0.05, -0.78)), 0.115) ||
               WITHIN(Limb(q, vec2(0.0, -0.335), vec2(0.14, -0.35)), 0.065);
  bool arms = WITHIN(Limb(q, vec2(0.17, -0.36), elbow), 0.05) || WITHIN(Limb(q, elbow, hand), 0.042);
  vec2 hip = stands ? vec2(0.075, -0.85) : vec2(0.06, -0.82);
  vec2 foot = stands ? vec2(0.09, -height + 0.06 + 0.16 * max(vStride * sign(p.x), 0.0)) : vec2(0.10, -height + 0.05);
  bool legs = WITHIN(Limb(q, hip, foot), stands ? 0.075 : 0.10);
#endif
  if (!(head || torso || arms || legs)) discard;

  vec3 color = torso ? vShirt : vTrousers;
  if (arms && !torso) {
    float bare = fract(who * 37.0) > 0.45 ? 0.24 : 0.05;  // to the elbow, or only the hand
    color = dot(q - hand, q - hand) < bare * bare ? vSkin : vShirt * 0.93;
  }
  if (head) color = p.y > -0.09 - side * 0.35 + (fract(who * 91.0) > 0.6 ? 0.02 : 0.0) ? vHair : vSkin;
  else if (!arms && p.y > -0.28) color = vSkin * 0.85;

  // Round, and shaded by those in front.
  color *= 1.05 - 2.6 * side * side;
  color *= stands ? 1.0 : clamp(1.18 + 0.45 * p.y, 0.66, 1.02);
  result = vec4(color, 1.0);
}
