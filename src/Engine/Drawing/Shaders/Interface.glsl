// Painted pieces of the interface: moved, stretched, tinted, cut.
struct Piece {
    vec4 source, axes, place, slices, tint, clip, round, outerRound, corners, various;
};

#ifdef VERTEX
layout(std430, binding = 4) readonly buffer Pieces { Piece pieces[]; };

// Size of the picture that is drawn into.
layout(location = 0) uniform vec2 screen;
layout(location = 1) uniform int first;

out vec2 at;
out vec2 pixel;
flat out int index;
out float gl_ClipDistance[4];

void main() {
    index = first + gl_InstanceID;
    Piece piece = pieces[index];
    at = piece.place.zw * vec2(gl_VertexID & 1, gl_VertexID >> 1);
    pixel = at.x * piece.axes.xy + at.y * piece.axes.zw + piece.place.xy;
    gl_Position = vec4(pixel / screen * vec2(2.0, -2.0) + vec2(-1.0, 1.0), 0.0, 1.0);
    gl_ClipDistance[0] = pixel.x - piece.clip.x;
    gl_ClipDistance[1] = pixel.y - piece.clip.y;
    gl_ClipDistance[2] = piece.clip.z - pixel.x;
    gl_ClipDistance[3] = piece.clip.w - pixel.y;
}
#else
layout(std430, binding = 4) readonly buffer Pieces { Piece pieces[]; };
layout(binding = 0) uniform sampler2D painted;

in vec2 at;
in vec2 pixel;
flat in int index;
out vec4 result;

// The edges keep their width, the middle is stretched between them. Where there is no room for both edges, each shows
// its outer part.
vec2 texelOf(vec2 size, vec2 source, vec4 slices, float scale) {
    vec2 edges = (slices.xy + slices.zw) * scale;
    vec2 room = min(size / max(edges, vec2(.001)), vec2(1.0));
    vec2 low = slices.xy * scale * room, high = slices.zw * scale * room;
    vec2 middle = mix(slices.xy, source - slices.zw, clamp((at - low) / max(size - low - high, vec2(.001)), 0.0, 1.0));
    vec2 fromLow = at / scale, fromHigh = source - (size - at) / scale;
    return vec2(at.x < low.x ? fromLow.x : at.x > size.x - high.x ? fromHigh.x : middle.x,
                at.y < low.y ? fromLow.y : at.y > size.y - high.y ? fromHigh.y : middle.y);
}

// How much of the pixel lies inside of a box with round corners that is turned about its middle.
float inside(vec4 box, float radius, float turn) {
    if (radius <= 0.0)
        return 1.0;
    vec2 away = pixel - (box.xy + box.zw) * .5;
    away = vec2(away.x * cos(turn) + away.y * sin(turn), away.y * cos(turn) - away.x * sin(turn));
    vec2 over = abs(away) - (box.zw - box.xy) * .5 + radius;
    return clamp(.5 - (length(max(over, vec2(0.0))) + min(max(over.x, over.y), 0.0) - radius), 0.0, 1.0);
}

void main() {
    Piece piece = pieces[index];
    vec2 texel = texelOf(piece.place.zw, piece.source.zw, piece.slices, piece.various.x);
    texel = piece.source.xy + clamp(texel, vec2(.5), max(piece.source.zw - .5, vec2(.5)));
    // By its own size, since neighbouring pixels tell nothing along the seams of a cut piece.
    vec2 shrunk = piece.source.zw / max(piece.place.zw * vec2(length(piece.axes.xy), length(piece.axes.zw)), vec2(.001));
    vec4 color = textureLod(painted, texel / vec2(textureSize(painted, 0)), log2(max(shrunk.x, shrunk.y)));
    if (piece.various.y > 0.0)
        color.rgb *= color.a;
    color *= inside(piece.round, piece.corners.x, piece.corners.y) * inside(piece.outerRound, piece.corners.z, piece.corners.w);
    result = color * piece.tint;
}
#endif
