// A soft round spot, a drop, or a ring.
#include "View.glsl"

#ifdef VERTEX
#include "QuadLight.glsl"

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
#ifdef RING
    float near = max(1.0 - abs(length(place) - .84) * 6.5, 0.0);
#else
    float near = max(1.0 - dot(place, place), 0.0);
#endif
#ifdef DROP
    result = vec4(lit.rgb, lit.a * min(near * 3.0, 1.0));
#else
    result = vec4(lit.rgb, lit.a * near * near);
#endif
}
#endif
