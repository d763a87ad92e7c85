// A soft round spot.
#include "View.glsl"

#ifdef VERTEX
#include "Quad.glsl"

out vec4 lit;
out vec2 place;

void main() {
    gl_Position = viewProjection * vec4(position, 1.0);
    lit = litColor();
    place = uv * 2.0 - 1.0;
}
#else
in vec4 lit;
in vec2 place;
out vec4 result;

void main() {
    float near = max(1.0 - dot(place, place), 0.0);
    result = vec4(lit.rgb, lit.a * near * near);
}
#endif
