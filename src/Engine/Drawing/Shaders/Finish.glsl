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

#ifdef LOOK
// Rows of the colour matrix. Form holds the darkness of the corners and the distortion.
layout(location = 0) uniform vec4 red;
layout(location = 1) uniform vec4 green;
layout(location = 2) uniform vec4 blue;
layout(location = 3) uniform vec2 form;
#endif

#ifdef SOFT
layout(binding = 1) uniform sampler2D glowing;
layout(binding = 2) uniform sampler2D blurred;
layout(binding = 3) uniform sampler2D depths;
layout(location = 4) uniform float glow;
// Strength of the blur, and the distances in metres at which it begins and is complete. Sight holds the camera's near and far plane.
layout(location = 5) uniform vec4 blur;
layout(location = 6) uniform vec2 sight;
#endif

in vec2 place;
out vec4 result;

void main() {
    vec2 at = place;
#ifdef LOOK
    vec2 away = place * 2.0 - 1.0;
    float far = dot(away, away) * .5, bend = form.y * -.3;
    // Nothing from beyond the edge is seen.
    at = away * (1.0 + bend * (1.0 - far)) / (1.0 + max(bend, 0.0) * .5) * .5 + .5;
#endif
#ifdef SMOOTH
    ivec2 size = textureSize(picture, 0);
    vec2 texel = 1.0 / vec2(size);
    // Reads single pixels: without a graphics card this is faster than textureGather.
    ivec2 pixel = clamp(ivec2(at * vec2(size)), ivec2(1), size - 2);
    float middle = texelFetch(picture, pixel, 0).a;
    float up = texelFetchOffset(picture, pixel, 0, ivec2(0, 1)).a, down = texelFetchOffset(picture, pixel, 0, ivec2(0, -1)).a;
    float right = texelFetchOffset(picture, pixel, 0, ivec2(1, 0)).a, left = texelFetchOffset(picture, pixel, 0, ivec2(-1, 0)).a;
    float low = min(middle, min(min(up, down), min(left, right)));
    float high = max(middle, max(max(up, down), max(left, right)));
    float across = abs(up + down - 2.0 * middle), along = abs(left + right - 2.0 * middle);
    vec2 towards = across > along
        ? vec2(0.0, abs(up - middle) > abs(down - middle) ? 1.0 : -1.0)
        : vec2(abs(right - middle) > abs(left - middle) ? 1.0 : -1.0, 0.0);
    float average = (up + down + left + right) * .25;
    // A pixel that differs from all its neighbours may belong to a thin line, which must not be torn into dots.
    float amount = min(abs(average - middle) / max(high - low, .03), .5);
    // A small picture is read beside the middles of its pixels. On thin lines, both sides of a middle get the same share of the neighbour.
    float aside = dot(fract(at * vec2(size)) - .5, towards);
    float move = max(amount * .75 - max(aside, 0.0), 0.0) - min(aside, 0.0) * clamp(amount * 4.0 - 1.0, 0.0, 1.0);
    result = vec4(textureLod(picture, at + towards * texel * move * step(.03, high - low), 0.0).rgb, 1.0);
#else
    result = vec4(texture(picture, at).rgb, 1.0);
#endif
#ifdef SOFT
    if (blur.x > 0.0) {
        float distance = sight.x * sight.y / (texture(depths, at).r * (sight.y - sight.x) + sight.x);
        result.rgb = mix(result.rgb, texture(blurred, at).rgb, blur.x * smoothstep(blur.y, blur.z, distance));
    }
    // As light adds up on film: what is white already stays so.
    result.rgb = 1.0 - (1.0 - result.rgb) * (1.0 - min(texture(glowing, at).rgb * glow, vec3(1.0)));
#endif
#ifdef LOOK
    result.rgb = vec3(dot(result.rgb, red.rgb), dot(result.rgb, green.rgb), dot(result.rgb, blue.rgb)) * (1.0 - form.x * far * far);
#endif
}
#endif
