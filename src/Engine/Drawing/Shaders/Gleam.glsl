// What a lamp leaves on a wet street: a streak below it, drawn out towards the eye, from the same instance as the lamp's glow.
// The alpha of its colour is 0 where grass lies below.
#include "View.glsl"

#ifdef VERTEX
#include "Vertex.glsl"

// Metres above the ground: over pavements too.
const float ground = .17;

// Metres from which on lamps are not mirrored.
const float reach = 110.0;

out vec3 light;
noperspective out vec2 place;

void main() {
    vec3 lamp = vec3(rowX.w, rowY.w, rowZ.w), toEye = eye.xyz - lamp;
    float size = length(vec3(rowX.x, rowY.x, rowZ.x));
    // Slopes down from the camera, as multiples of the slope to the lamp's foot: the mirror image, and the ends of the streak.
    float high = max(lamp.y - ground, 0.0), eyeHigh = max(eye.y - ground, .2);
    float mirrored = 1.0 + high / eyeHigh;
    float end = max(mirrored * (position.y > 0.0 ? .2 : 1.8), 1.0);
    vec3 at = vec3(eye.x - toEye.x / end, ground, eye.z - toEye.z / end);
    at += normalize(screenRight.xyz) * position.x * size * .6 / end;
    gl_Position = viewProjection * vec4(at, 1.0);
    // Moved towards the camera, in front of surfaces that are slightly higher.
    gl_Position.z *= 1.03;
    float near = max(1.0 - length(toEye) / reach, 0.0);
    light = paletteColor(1u) * unpackUnorm4x8(colors[instance.x]).a * darkness * wetness * (1.0 - snow) * 1.1 * near * near;
    place = vec2(position.x * 2.0, (end / mirrored - 1.0) / .8);
}
#else
in vec3 light;
noperspective in vec2 place;
out vec4 result;

void main() {
    vec2 near = max(1.0 - place * place, 0.0);
    result = vec4(light * near.x * near.x * near.y * near.y * near.y, 1.0);
}
#endif
