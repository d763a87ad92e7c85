// One colour without light: marks and outlines.
#include "View.glsl"

#ifdef VERTEX
#include "Vertex.glsl"

void main() {
    vec3 place, n;
    toWorld(place, n);
    gl_Position = viewProjection * vec4(place, 1.0);
}
#else
uniform vec4 _BaseColor = vec4(1.0, .85, .4, .5);

out vec4 result;

void main() { result = _BaseColor; }
#endif
