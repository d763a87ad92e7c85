// Brings the 3D picture to the screen: to its size, with smoothed edges. Alpha holds each pixel's brightness.
#ifdef VERTEX
out vec2 place;

void main() {
    vec2 corner = vec2(gl_VertexID == 2 ? 2.0 : 0.0, gl_VertexID == 1 ? 2.0 : 0.0);
    gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
    place = corner;
}
#else
layout(binding = 0) uniform sampler2D picture;

in vec2 place;
out vec4 result;

void main() {
#ifdef SMOOTH
    vec2 texel = 1.0 / vec2(textureSize(picture, 0));
    // Counter-clockwise from the upper left: x, y, z, w.
    vec4 lowerLeft = textureGather(picture, place - texel * .5, 3);
    vec4 upperRight = textureGather(picture, place + texel * .5, 3);
    float middle = lowerLeft.y;
    float up = upperRight.x, right = upperRight.z, left = lowerLeft.x, down = lowerLeft.z;
    float low = min(middle, min(min(up, down), min(left, right)));
    float high = max(middle, max(max(up, down), max(left, right)));
    float across = abs(up + down - 2.0 * middle), along = abs(left + right - 2.0 * middle);
    vec2 towards = across > along
        ? vec2(0.0, abs(up - middle) > abs(down - middle) ? 1.0 : -1.0)
        : vec2(abs(right - middle) > abs(left - middle) ? 1.0 : -1.0, 0.0);
    float average = (up + down + left + right) * .25;
    float amount = clamp(abs(average - middle) / max(high - low, .03), 0.0, 1.0);
    result = vec4(texture(picture, place + towards * texel * amount * .75 * step(.03, high - low)).rgb, 1.0);
#else
    result = vec4(texture(picture, place).rgb, 1.0);
#endif
}
#endif
