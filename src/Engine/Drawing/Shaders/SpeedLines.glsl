// Thin streaks that fly outwards along the edges of the picture, for who drives fast.
#include "View.glsl"

#ifdef VERTEX
out vec2 place;

void main() {
    vec2 corner = vec2(gl_VertexID == 2 ? 2.0 : 0.0, gl_VertexID == 1 ? 2.0 : 0.0);
    gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
    place = corner * 2.0 - 1.0;
}
#else
// How fast they fly, and how far they reach towards the middle.
uniform vec4 Speed = vec4(1.0), Mask1 = vec4(.14);

in vec2 place;
out vec4 result;

const float rays = 90.0;

void main() {
    float away = length(place);
    float edge = smoothstep(1.35 - 3.0 * Mask1.x, 1.4, away);
    if (edge <= 0.0)
        discard;
    float turn = (atan(place.y, place.x) / 6.2832 + .5) * rays;
    float own = hash(vec2(floor(turn), 3.0));
    float along = fract(away * .7 - eye.w * Speed.x * (1.2 + own) + own * 7.0);
    float streak = (1.0 - abs(fract(turn) * 2.0 - 1.0)) * smoothstep(.0, .25, along) * (1.0 - smoothstep(.25, .6, along));
    result = vec4(1.0, .98, .94, step(.55, own) * streak * edge * .5);
}
#endif
