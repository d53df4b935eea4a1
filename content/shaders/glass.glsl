// Car glass. It is opaque and looks into a cabin that isn't there: walls, two seats, light from the far side.
#include "solid.glsl"
varying vec3 vOwn;
varying float vFog;
varying float vSide;  // 1 in a side window
#vertex
void main() {
  Place();
  vOwn = aPosition;
  vFog = FogAt(vPlace);
  vSide = smoothstep(0.5, 0.75, abs(aNormal.x));
}

#fragment
uniform vec3 uEyeOwn;                             // the eye in the object's space
uniform vec4 _Cabin = vec4(0.85, 1.2, 0.7, -0.2); // heights of belt and roof, half width, z of the seats
uniform vec4 _Cabin2 = vec4(0.8, -1.2, 99, 0.62); // z of the cowl, of the rear end, of the rear seats, tint
uniform float _Driver = 0.0;                      // 1: somebody drives
out vec4 result;

float Rounded(vec2 p, vec2 middle, vec2 halfSize, float radius) {
  vec2 q = abs(p - middle) - halfSize + radius;
  return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
}

// Where a ray meets an ellipsoid, as seen from its middle, and whether it does.
vec4 Ball(vec3 p, vec3 d, vec3 middle, vec3 size) {
  vec3 from = (p - middle) / size, way = normalize(d / size);
  float near = dot(from, way), inside = near * near - dot(from, from) + 1.0;
  return vec4(from - way * (near + sqrt(max(inside, 0.0))), smoothstep(0.0, 0.12, inside) * step(near, 0.0));
}

vec3 Cabin(vec3 p, vec3 d) {
  float belt = _Cabin.x, roof = _Cabin.y, width = _Cabin.z;
  vec3 way = (vec3(d.x > 0.0 ? width : -width, d.y > 0.0 ? roof : 0.25, d.z > 0.0 ? _Cabin2.x : _Cabin2.y) - p) /
             (d + vec3(1e-5));
  float t = min(way.x, min(way.y, way.z));
  float sits = min(belt, roof - 0.34);  // In a low car the seats are lower, too.
  vec3 wall = p + d * t, seen = vec3(0.014, 0.013, 0.013) * (0.4 + smoothstep(0.3, belt, wall.y));
  if (t < way.y && wall.y > belt - 0.02) seen = Reflected(d, 0.25) * (0.34 * smoothstep(belt - 0.02, belt + 0.03, wall.y));
  vec3 head = vec3(-0.5 * width, sits + 0.17, _Cabin.w + 0.16);
  float hidden = 0.0;  // How much of the driver is behind a seat.
  for (int row = 0; row < 2; ++row) {
    float rowAt = (row == 0) == (d.z < 0.0) ? _Cabin2.z : _Cabin.w;  // The farther one comes first.
    vec2 ends = (rowAt + vec2(-0.07, 0.07) - p.z) / (d.z + 1e-5);
    float first = max(min(ends.x, ends.y), 0.0), last = min(max(ends.x, ends.y), t);
    // So does the farther seat. Of the way through its depth, the place nearest to its middle counts.
    for (float side = 0.5; side > -1.0; side -= 1.0) {
      float middle = d.x > 0.0 ? side * width : -side * width;
      float s = clamp((middle - p.x) / (d.x + 1e-5), first, last);
      s = mix(0.5 * (first + last), s, min(2.0 * abs(d.x), 1.0));
      vec2 at = vec2(p.x + d.x * s - middle, p.y + d.y * s);
      float a = min(Rounded(at, vec2(0, sits - 0.22), vec2(0.25, 0.34), 0.12),
                    Rounded(at, vec2(0, sits + 0.21), vec2(0.125, 0.075), 0.05));
      vec3 seat = vec3(0.030, 0.028, 0.028) * ((0.35 + 1.2 * smoothstep(belt - 0.3, roof, at.y)) * (1.0 + smoothstep(-0.06, 0.0, a)));
      float covers = first < last ? smoothstep(0.012, -0.012, a) : 0.0;
      seen = mix(seen, seat, covers);
      hidden = max(hidden, covers * smoothstep(0.03, 0.08, dot(head.xz - vec2(middle, rowAt), d.xz)));
    }
  }
  if (_Driver > 0.0) {
    vec3 chest = head - vec3(0, 0.36, 0.05);
    vec4 suit = Ball(p, d, chest, vec3(0.23, 0.24, 0.15)), helmet = Ball(p, d, head, vec3(0.125, 0.145, 0.15));
    seen = mix(seen, vec3(0.07, 0.016, 0.014) * (1.0 + suit.y), suit.w * (1.0 - hidden));
    float up = helmet.y - 0.05, visor = smoothstep(0.1, 0.22, helmet.z - 5.0 * up * up);
    seen = mix(seen, vec3(0.16 * (1.0 - 0.94 * visor)) * (1.1 + helmet.y), helmet.w * (1.0 - hidden));
  }
  return seen;
}

void main() {
  vec3 N = normalize(vNormal), V = normalize(uEye.xyz - vPlace);
  if (dot(N, V) < -0.2) N = -N;
  float nv = max(dot(N, V), 0.02), nh = max(dot(N, normalize(V + uKeyAt.xyz)), 0.0);
  float F = 0.05 + 0.95 * Grazing(nv), open = vColor.a;
#if TIER == 0
  vec3 light = vec3(0.012) + uCarSky.rgb * 0.02;
#else
  vec3 light = Cabin(vOwn, normalize(vOwn - uEyeOwn)) * ((1.0 - F) * _Cabin2.w);
#endif
  // What passes by is left out: a pane is so flat that all of it would flash at once. Nor may a lamp that fills a
  // whole side window hide the cabin.
  vec3 mirrored = Reflected(reflect(-V, N), 0.03) * (F * mix(0.25, 1.0, open));
  light += mirrored / (1.0 + 12.0 * vSide * mirrored.g);
  // The same goes for the key light, which can fill any pane.
  light += uKey.rgb * (F * min(pow(nh, 850.0) * 9.7, 1.0) * smoothstep(0.12, 0.5, open));
  result = vec4(Developed(mix(light, uFog.rgb, vFog)), 1.0);
}
