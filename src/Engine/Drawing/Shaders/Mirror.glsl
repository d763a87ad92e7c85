// A mirror: what its camera sees, or else a light gradient with a glint that wanders as one walks by.
#include "View.glsl"

#ifdef VERTEX
#include "Vertex.glsl"

out vec3 towards;
out vec3 facing;
out vec2 place;
flat out float inRoom;

void main() {
    vec3 at, local;
    toWorld(at, facing);
    towards = at - eye.xyz;
    gl_Position = viewProjection * vec4(at, 1.0);
    place = uv;
    inRoom = indoors(at, local);
}
#else
uniform sampler2D _MirrorDynamicTexture;

// How much of the picture is seen over the sky.
uniform float _Clear = 0.0;

in vec3 towards;
in vec3 facing;
in vec2 place;
flat in float inRoom;
out vec4 result;

void main() {
    vec3 seen = mix(skyColor(reflect(normalize(towards), normalize(facing)).y), tone(above.rgb), .5) * .7;
    seen = mix(seen, tone(roomAbove.rgb + roomLamp.rgb * .3), inRoom);
    float across = fract(place.x * .55 - place.y * .8 + dot(normalize(towards), cross(facing, vec3(0, 1, 0))) * .9);
    float glint = smoothstep(.0, .03, across) * smoothstep(.19, .16, across)
        + smoothstep(.24, .26, across) * smoothstep(.31, .29, across) * .7;
    seen = mix(seen * mix(.72, 1.0, place.y), vec3(1.0), .05 + .16 * glint * max(seen.r, .25));
    if (_Clear > 0.0)
        seen = mix(seen, texture(_MirrorDynamicTexture, 1.0 - place).rgb * vec3(.95, .97, .97), _Clear);
    result = finish(seen);
}
#endif
