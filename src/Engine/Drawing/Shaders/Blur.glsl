// Blurs a picture along one axis. Half a step of noise hides the steps of its dark colours.
#ifdef VERTEX
out vec2 place;

void main() {
    vec2 corner = vec2(gl_VertexID == 2 ? 2.0 : 0.0, gl_VertexID == 1 ? 2.0 : 0.0);
    gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
    place = corner;
}
#else
layout(binding = 0) uniform sampler2D picture;
layout(location = 0) uniform vec2 step;

in vec2 place;
out vec4 result;

#ifdef BRIGHT
// Only what is nearly as bright as the screen can show.
vec3 at(vec2 where) {
    vec3 seen = texture(picture, where).rgb;
    return seen * smoothstep(.84, 1.0, max(seen.r, max(seen.g, seen.b)));
}
#else
vec3 at(vec2 where) { return texture(picture, where).rgb; }
#endif

void main() {
    const float weights[8] = float[](.1600, .1477, .1162, .0779, .0445, .0216, .0090, .0031);
    vec3 sum = at(place) * weights[0];
    for (int i = 1; i < 8; i++)
        sum += (at(place + step * float(i)) + at(place - step * float(i))) * weights[i];
    float noise = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(.06711, .00584))));
    result = vec4(sum + (noise - .5) / 255.0, 1.0);
}
#endif
