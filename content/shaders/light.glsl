#include "frame.glsl"
uniform samplerCube uSurroundings;

// How much more a surface mirrors when it is seen at a flat angle: 0 from above, 1 along it.
float Grazing(float cosine) {
  float x = 1.0 - cosine, square = x * x;
  return square * square * x;
}

vec3 Reflected(vec3 direction, float roughness) {
  vec3 root = textureLod(uSurroundings, direction, roughness * 6.0).rgb;
  return root * root * 8.0;
}

// Adds to a sharp reflection what a moving car passes: posts and gaps at the sides, lamps overhead.
#ifdef PASSING
uniform vec4 uProbe;  // how far along 36 m of road, and 1 while the car runs
#endif
vec3 Passing(vec3 reflected, vec3 direction) {
#ifdef PASSING
  float along = direction.z / max(max(abs(direction.x), direction.y), 0.05);
  float z = along * (7.0 / 36.0) + uProbe.x, near = uProbe.y * clamp(2.0 - 0.4 * abs(along), 0.0, 1.0);
  float post = smoothstep(0.3, 0.18, abs(fract(z * 3.0) - 0.5)) * step(-0.1, direction.y);
  float lamp = smoothstep(0.12, 0.04, abs(fract(z * 2.0 + step(0.0, direction.x) * 0.5) - 0.5));
  lamp *= smoothstep(0.1, 0.3, direction.y);
  lamp *= smoothstep(0.0, 0.3, abs(direction.x));  // or the two rows would meet in a seam along the car
  return reflected * (1.0 - 0.75 * post * near) + (uCarSky.rgb * 3.0 + uBars[direction.x > 0.0 ? 1 : 0].rgb * 0.5) * (lamp * near);
#else
  return reflected;
#endif
}

float FogAt(vec3 place) {
  return (1.0 - exp(-pow(distance(place, uEye.xyz) * uFogFar.x, 1.4))) * uFog.w;
}

// The masts' light on the ground below; it falls off to all sides.
vec3 Masts(vec3 place) {
#ifdef MASTS
  float z = mod(place.z + uMasts.x * 0.5, uMasts.x) - uMasts.x * 0.5, sum = 0.0;
  vec2 side = vec2(abs(place.x) - uMasts.y, z);
  for (float i = -1.0; i <= 1.0; ++i) {
    float d = dot(side + vec2(0, i * uMasts.x), side + vec2(0, i * uMasts.x));
    sum += 1.0 / (1.0 + d * 0.012 + d * d * 0.000036);
  }
  return uMastLight.rgb * (uMasts.z * sum);
#else
  return vec3(0);
#endif
}

// What is left of a car's own light on the road beside that of the sun.
float Outshone() { return 1.0 / (1.0 + 1.5 * uSun.g * max(uSunAt.y, 0.0)); }

// Turns light into the colours of a screen. Without colour grading there is no dithering.
vec3 Developed(vec3 x) {
  x *= uFogFar.y;
  x = (x * (uTone.x * x + uTone.y)) / (x * (uTone.z * x + uTone.w) + 1.0);
  // The power of 1 / 2.2, with an error of less than one step of the screen's 255.
  x = sqrt(clamp(x, 0.0, 1.0));
  x = x * (1.3 + 1.95 * x) / (1.0 + 2.25 * x);
#if defined(FRAGMENT) && !defined(UNGRADED)
  x += (fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5) / 255.0;
#endif
  return x;
}

// The light that is developed into about this colour: with it, a car has the colour that was chosen. Some of each
// channel goes with the brightest one, or yellow paint would be orange in the shade.
vec3 Undeveloped(vec3 color) {
  vec3 c = 0.82 * color;  // leaves white paint room for what is brighter
  float most = max(max(c.r, c.g), max(c.b, 1e-3));
  vec4 x = vec4(c, most), b = 0.5 * (uTone.y - uTone.w * x);
  x /= b + sqrt(b * b + (uTone.x - uTone.z * x) * x);
  return 0.5 * (x.rgb + c * (x.a / most));
}
