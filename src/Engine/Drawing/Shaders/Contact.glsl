// The soft dark patch where something stands on the ground. Uv runs from -1 to 1, alpha is how dark it is.
#include "View.glsl"

#ifdef VERTEX
#include "Vertex.glsl"

out vec2 away;
out float dark;

void main() {
    vec3 at, n;
    toWorld(at, n);
    gl_Position = viewProjection * vec4(at, 1.0);
    away = uv;
    dark = color.a * exp(-length(eye.xyz - at) * haze.w);
}
#else
in vec2 away;
in float dark;
out vec4 result;

void main() {
    vec2 inside = 1.0 - away * away;
    result = vec4(0, 0, 0, dark * inside.x * inside.y);
}
#endif
