// A texture on a quad.
#include "View.glsl"

#ifdef VERTEX
#include "QuadLight.glsl"

out vec4 lit;
out vec2 place;

void main() {
    gl_Position = viewProjection * vec4(position, 1.0);
    lit = litColor();
    place = uv;
}
#else
uniform sampler2D _MainTex;

in vec4 lit;
in vec2 place;
out vec4 result;

void main() {
    vec4 color = texture(_MainTex, place);
#ifdef PAINTED
    color.rgb /= max(color.a, .004);
#endif
    result = lit * color;
}
#endif
