// Stands in for what is missing, so that nobody overlooks it.
#include "solid.glsl"
#vertex
void main() { Place(); }
#fragment
out vec4 result;
void main() {
  vec3 cell = floor(vPlace * 4.0);
  result = vec4(mod(cell.x + cell.y + cell.z, 2.0) < 1.0 ? vec3(1, 0, 1) : vec3(0.1), 1.0);
}
