// A painted piece of the interface, moved and faded.
#ifdef VERTEX
layout(location = 0) uniform vec4 source;
layout(location = 1) uniform vec4 axes;
layout(location = 2) uniform vec4 offset;

out vec2 place;

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    vec2 at = source.zw * corner;
    vec2 pixel = at.x * axes.xy + at.y * axes.zw + offset.xy;
    gl_Position = vec4(pixel * offset.zw * vec2(2.0, -2.0) + vec2(-1.0, 1.0), 0.0, 1.0);
    place = source.xy + at;
}
#else
layout(binding = 0) uniform sampler2D painted;

layout(location = 3) uniform float opacity;

in vec2 place;
out vec4 result;

void main() {
    result = texture(painted, place / vec2(textureSize(painted, 0))) * opacity;
}
#endif
