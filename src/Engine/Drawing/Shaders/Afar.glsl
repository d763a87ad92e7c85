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
out vec3 shadowPlace;
out vec3 mapPlaceAndHeight;
flat out ivec2 corner;
flat out uint firstColor;
flat out vec3 across, ahead;
flat out float fog;
#ifdef LAMPS
out vec2 lampsPlace;
#endif

void main() {
    vec3 middle = vec3(rowX.w, rowY.w, rowZ.w), toEye = eye.xyz - middle;
    fog = min(1.0 - exp(-length(toEye) * haze.w * mix(.35, 1.0, exp(-.007 * max(middle.y, 0.0)))), clamp(haze.w * 10.0, .9, 1.0));
    toEye = normalize(vec3(toEye.x, 0.0, toEye.z));
    across = vec3(rowX.x, rowY.x, rowZ.x);
    float scale = length(across);
    across /= scale;
    ahead = vec3(rowX.z, rowY.z, rowZ.z) / scale;
    int side = int(floor(atan(dot(toEye, across), dot(toEye, ahead)) * 1.2732 + .5)) & 7;
    uint picture = instance.z & 0xFFFFu;
    // Who lies takes more room than one who stands.
    float metres = (instance.z >> 16) == 0u ? pixel : pixel * 2.0;
    vec2 at = vec2(position.x, position.y + .5) * vec2(size) * metres * scale;
    vec3 place = middle + vec3(-toEye.z, 0.0, toEye.x) * at.x + vec3(0.0, at.y - below_ * scale, 0.0);
    gl_Position = viewProjection * vec4(place, 1.0);
    inside = vec2(position.x + .5, .5 - position.y) * vec2(size);
    corner = ivec2(int(picture % inRow) * 8 + side, int(picture / inRow)) * size;
    firstColor = instance.x;
    // Out of his own shadow.
    shadowPlace = (sunView * vec4(place + sunDirection.xyz * .7, 1.0)).xyz;
    mapPlaceAndHeight = vec3(place.xz * mapPlace.xy + mapPlace.zw, place.y);
#ifdef LAMPS
    lampsPlace = place.xz * lampPlace.xy + lampPlace.zw;
#endif
}
#else
layout(std430, binding = 1) readonly buffer Colors { uint colors[]; };

uniform sampler2D _Figures;

in vec2 inside;
in vec3 shadowPlace;
in vec3 mapPlaceAndHeight;
flat in ivec2 corner;
flat in uint firstColor;
flat in vec3 across, ahead;
flat in float fog;
#ifdef LAMPS
in vec2 lampsPlace;
#endif
out vec4 result;

void main() {
    vec4 found = texelFetch(_Figures, corner + clamp(ivec2(inside), ivec2(0), size - 1), 0);
    // From below: four bits for the slot and one, four for how bright its colour is; 0 where nothing is.
    uint made = uint(found.r * 255.0 + .5);
    if (made == 0u)
        discard;
    uint slot = (made & 15u) - 1u;
    vec3 albedo = (slot == 0u ? vec3(1.0) : unpackUnorm4x8(colors[firstColor + slot - 1u]).rgb) * float(made >> 4) / 15.0;
    albedo *= albedo;
    float turn = found.b * 6.2832, up = found.a * 2.0 - 1.0, level = sqrt(max(1.0 - up * up, 0.0));
    vec3 n = across * (sin(turn) * level) + ahead * (cos(turn) * level) + vec3(0.0, up, 0.0);

    float shade = found.g * (.65 + .35 * found.g), soft = slot == 1u ? .45 : 0.0;
    float lit = clamp((dot(n, sunDirection.xyz) + soft) / (1.0 + soft), 0.0, 1.0);
    lit *= smoothstep(0.0, .3, lit);
    vec4 map = texture(fromAbove, mapPlaceAndHeight.xy);
    float height = mapPlaceAndHeight.z;
    vec3 light = shade * mix(below.rgb, above.rgb, n.y * .5 + .5) * openness(map, height)
        + sun.rgb * lit * sunlight(shadowPlace, height, map.a)
        + lamps.rgb * (.68 + .32 * n.y) * exp(-max(height - 1.0, 0.0) * .16) * map.g;
#ifdef LAMPS
    light += lampsAt(lampsPlace, height);
#endif
    result = finish(tone(albedo * light * (1.0 - fog) + haze.rgb * fog));
}
#endif
