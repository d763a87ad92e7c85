// For a material that is missing or whose shader doesn't compile: hard to overlook.
#include "View.glsl"

#ifdef VERTEX
#include "Vertex.glsl"

void main() {
    vec3 place, n;
    toWorld(place, n);
    gl_Position = viewProjection * vec4(place, 1.0);
}
#else
out vec4 result;

void main() {
    vec2 cell = floor(gl_FragCoord.xy / 8.0);
    result = finish(mod(cell.x + cell.y, 2.0) < 1.0 ? vec3(1.0, 0.0, 1.0) : vec3(.15));
}
#endif
