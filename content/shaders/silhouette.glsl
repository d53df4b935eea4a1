// Plain black shapes, for masks.
#vertex
in vec3 aPosition;
uniform mat4 uMatrix;
void main() { gl_Position = uMatrix * vec4(aPosition, 1.0); }
#fragment
out vec4 result;
void main() { result = vec4(0, 0, 0, 1); }
