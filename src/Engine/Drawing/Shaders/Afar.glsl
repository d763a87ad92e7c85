// Bodies far away: small pictures, taken beforehand from eight sides, on a board that turns to the eye. They hold what the
// body is made of at each pixel, so everybody keeps his own colours and takes the light of the moment.
#include "View.glsl"
#include "Light.glsl"

// Pixels of a picture, their size in metres, pictures in a row of the sheet, and metres below the ground.
const ivec2 size = ivec2(20, 36);
const float pixel = .054;
const uint inRow = 16u;
const float below_ = .04;

#ifdef VERTEX
#include "Vertex.glsl"

out vec2 inside;
out vec3 sunHere;
out float openHere;
out vec3 lampsHere;
flat out vec3 sunFromBody;
flat out ivec2 corner;
flat out uint firstColor;
flat out float fog;

void main() {
    vec3 middle = vec3(rowX.w, rowY.w, rowZ.w), toEye = eye.xyz - middle;
    fog = min(1.0 - exp(-length(toEye) * haze.w * mix(.35, 1.0, exp(-.007 * max(middle.y, 0.0)))), clamp(haze.w * 10.0, .9, 1.0));
    toEye = normalize(vec3(toEye.x, 0.0, toEye.z));
    vec3 across = vec3(rowX.x, rowY.x, rowZ.x);
    float scale = length(across);
    across /= scale;
    vec3 ahead = vec3(rowX.z, rowY.z, rowZ.z) / scale;
    int side = int(floor(atan(dot(toEye, across), dot(toEye, ahead)) * 1.2732 + .5)) & 7;
    uint picture = instance.z & 0xFFFFu;
    // Pictures of lying people cover a larger area, so their pixels are twice as large.
    float metres = (instance.z >> 16) == 0u ? pixel : pixel * 2.0;
    vec2 at = vec2(position.x, position.y + .5) * vec2(size) * metres * scale;
    vec3 place = middle + vec3(-toEye.z, 0.0, toEye.x) * at.x + vec3(0.0, at.y - below_ * scale, 0.0);
    gl_Position = viewProjection * vec4(place, 1.0);
    inside = vec2(position.x + .5, .5 - position.y) * vec2(size);
    corner = ivec2(int(picture % inRow) * 8 + side, int(picture / inRow)) * size;
    firstColor = instance.x;
    sunFromBody = vec3(dot(across, sunDirection.xyz), sunDirection.y, dot(ahead, sunDirection.xyz));
    vec4 map = textureLod(fromAbove, place.xz * mapPlace.xy + mapPlace.zw, 0.0);
    openHere = openness(map, place.y);
    // The shadow is looked up a little towards the sun, outside of the person's own shadow.
    sunHere = sun.rgb * sunlight((sunView * vec4(place + sunDirection.xyz * .7, 1.0)).xyz, place.y, map.a);
    lampsHere = lamps.rgb * exp(-max(place.y - 1.0, 0.0) * .16) * map.g;
#ifdef LAMPS
    lampsHere += lampsAt(place.xz * lampPlace.xy + lampPlace.zw, place.y);
#endif
}
#else
layout(std430, binding = 1) readonly buffer Colors { uint colors[]; };

uniform sampler2D _Figures;

in vec2 inside;
in vec3 sunHere;
in float openHere;
in vec3 lampsHere;
flat in vec3 sunFromBody;
flat in ivec2 corner;
flat in uint firstColor;
flat in float fog;
out vec4 result;

void main() {
    vec4 found = texelFetch(_Figures, corner + clamp(ivec2(inside), ivec2(0), size - 1), 0);
    // The lower four bits hold the palette slot plus one, the upper four bits the brightness. 0 marks an empty pixel.
    uint made = uint(found.r * 255.0 + .5);
    if (made == 0u)
        discard;
    uint slot = (made & 15u) - 1u;
    vec3 albedo = (slot == 0u ? vec3(1.0) : unpackUnorm4x8(colors[firstColor + slot - 1u]).rgb) * float(made >> 4) / 15.0;
    albedo *= albedo;
    float turn = found.b * 6.2832, up = found.a * 2.0 - 1.0, level = sqrt(max(1.0 - up * up, 0.0));
    vec3 n = vec3(sin(turn) * level, up, cos(turn) * level);

    float shade = found.g * (.65 + .35 * found.g), soft = slot == 1u ? .45 : 0.0;
    float lit = clamp((dot(n, sunFromBody) + soft) / (1.0 + soft), 0.0, 1.0);
    lit *= smoothstep(0.0, .3, lit);
    vec3 light = shade * openHere * mix(below.rgb, above.rgb, up * .5 + .5) + sunHere * lit + lampsHere * (.68 + .32 * up);
    result = finish(tone(albedo * light * (1.0 - fog) + haze.rgb * fog));
}
#endif
