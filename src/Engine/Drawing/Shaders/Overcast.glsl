// A closed layer of clouds over the city: soft shapes that drift, worked out for each vertex.
#include "View.glsl"

#ifdef VERTEX
#include "Vertex.glsl"

// Metres between two vertices: the layer moves with the camera in such steps, so that its shapes stay where they are.
const float grid = 64.0;

out vec4 seen;

float noise(vec2 p) {
    vec2 cell = floor(p), f = fract(p);
    f *= f * (3.0 - 2.0 * f);
    return mix(mix(hash(cell), hash(cell + vec2(1, 0)), f.x), mix(hash(cell + vec2(0, 1)), hash(cell + vec2(1, 1)), f.x), f.y);
}

void main() {
    vec2 place = position.xz + floor(eye.xz / grid) * grid;
    gl_Position = viewProjection * vec4(place.x, eye.y + position.y, place.y, 1.0);
    vec2 p = (place + eye.w * vec2(5.0, 2.0)) / 420.0 + 512.0;
    float thick = noise(p) * .6 + noise(p * 2.3 + 7.0) * .4;
    float away = length(place - eye.xz);
    vec3 bright = mix(horizon.rgb, vec3(1.0), .22 * (1.0 - darkness));
    vec3 dim = mix(zenith.rgb, horizon.rgb, .25) * .86;
    seen = vec4(mix(bright, dim, smoothstep(.25, .75, thick)),
        smoothstep(1.0 - overcast * 1.1, 1.3 - overcast, thick) * (1.0 - smoothstep(450.0, 1250.0, away)));
}
#else
in vec4 seen;
out vec4 result;

void main() { result = seen; }
#endif
