// Depths seen from the sun.
#ifdef VERTEX
#include "Vertex.glsl"

layout(location = 0) uniform mat4 toMap;

void main() {
    vec3 place, n;
    toWorld(place, n);
    gl_Position = toMap * vec4(place, 1.0);
}
#else
void main() { }
#endif
