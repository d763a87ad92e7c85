// Blurs a picture along one axis.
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

void main() {
    const float weights[5] = float[](.2270, .1946, .1216, .0541, .0162);
    vec3 sum = texture(picture, place).rgb * weights[0];
    for (int i = 1; i < 5; i++)
        sum += (texture(picture, place + step * float(i)).rgb + texture(picture, place - step * float(i)).rgb) * weights[i];
    result = vec4(sum, 1.0);
}
#endif
