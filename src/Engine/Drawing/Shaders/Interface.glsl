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
// Handed over whole: to look them up again for each pixel costs more than the pixel.
flat out vec4 source, size, slices, tint, rounded, outerRounded, turns, various;
out float gl_ClipDistance[4];

void main() {
    Piece piece = pieces[first + gl_InstanceID];
    source = piece.source;
    // Size of the piece, and the factor by which its texture is shrunk.
    size = vec4(piece.place.zw, piece.source.zw / max(piece.place.zw * vec2(length(piece.axes.xy), length(piece.axes.zw)), vec2(.001)));
    slices = piece.slices;
    tint = piece.tint;
    rounded = piece.round;
    outerRounded = piece.outerRound;
    turns = vec4(cos(piece.corners.y), sin(piece.corners.y), cos(piece.corners.w), sin(piece.corners.w));
    various = vec4(piece.various.xy, piece.corners.xz);
    at = piece.place.zw * vec2(gl_VertexID & 1, gl_VertexID >> 1);
    pixel = at.x * piece.axes.xy + at.y * piece.axes.zw + piece.place.xy;
    gl_Position = vec4(pixel / screen * vec2(2.0, -2.0) + vec2(-1.0, 1.0), 0.0, 1.0);
    gl_ClipDistance[0] = pixel.x - piece.clip.x;
    gl_ClipDistance[1] = pixel.y - piece.clip.y;
    gl_ClipDistance[2] = piece.clip.z - pixel.x;
    gl_ClipDistance[3] = piece.clip.w - pixel.y;
}
#else
layout(binding = 0) uniform sampler2D painted;

in vec2 at;
in vec2 pixel;
flat in vec4 source, size, slices, tint, rounded, outerRounded, turns, various;
out vec4 result;

// The edges keep their width, the middle is stretched between them. Where there is no room for both edges, each shows
// its outer part.
vec2 texelOf(vec2 room, vec2 picture, vec4 cuts, float scale) {
    vec2 edges = (cuts.xy + cuts.zw) * scale;
    vec2 share = min(room / max(edges, vec2(.001)), vec2(1.0));
    vec2 low = cuts.xy * scale * share, high = cuts.zw * scale * share;
    vec2 middle = mix(cuts.xy, picture - cuts.zw, clamp((at - low) / max(room - low - high, vec2(.001)), 0.0, 1.0));
    vec2 fromLow = at / scale, fromHigh = picture - (room - at) / scale;
    return vec2(at.x < low.x ? fromLow.x : at.x > room.x - high.x ? fromHigh.x : middle.x,
                at.y < low.y ? fromLow.y : at.y > room.y - high.y ? fromHigh.y : middle.y);
}

// How much of the pixel lies inside of a box with round corners that is turned about its middle.
float inside(vec4 box, float radius, vec2 turn) {
    if (radius <= 0.0)
        return 1.0;
    vec2 away = pixel - (box.xy + box.zw) * .5;
    away = vec2(away.x * turn.x + away.y * turn.y, away.y * turn.x - away.x * turn.y);
    vec2 over = abs(away) - (box.zw - box.xy) * .5 + radius;
    return clamp(.5 - (length(max(over, vec2(0.0))) + min(max(over.x, over.y), 0.0) - radius), 0.0, 1.0);
}

void main() {
    vec2 texel = texelOf(size.xy, source.zw, slices, various.x);
    texel = source.xy + clamp(texel, vec2(.5), max(source.zw - .5, vec2(.5)));
    // The mipmap level depends on the size of the piece, because differences between neighbouring pixels are wrong at its inner edges.
    vec4 color = textureLod(painted, texel / vec2(textureSize(painted, 0)), log2(max(size.z, size.w)));
    if (various.y > 0.0)
        color.rgb *= color.a;
    color *= inside(rounded, various.z, turns.xy) * inside(outerRounded, various.w, turns.zw);
    result = color * tint;
}
#endif
