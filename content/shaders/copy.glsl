// Copies or enlarges a picture. llvmpipe has a fast path for a shader as plain as this.
#include "fullscreen.glsl"
#fragment
uniform sampler2D uPicture;
out vec4 result;
void main() { result = texture(uPicture, vUv); }
