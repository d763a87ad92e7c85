// A mesh's vertex and the instance it belongs to.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in uvec4 surface;
layout(location = 4) in vec2 uv;
layout(location = 5) in vec4 rowX;
layout(location = 6) in vec4 rowY;
layout(location = 7) in vec4 rowZ;
layout(location = 8) in uvec4 instance;

layout(std430, binding = 1) readonly buffer Colors { uint colors[]; };

#ifdef SKINNED
layout(location = 9) in uvec4 bones;
layout(location = 10) in vec4 weights;
layout(std430, binding = 2) readonly buffer Bones { vec4 boneRows[]; };
layout(std430, binding = 5) readonly buffer BakedBones { vec4 bakedRows[]; };

vec4 baked(uint first, uint row) {
    uvec4 at = (bones + first) * 3u + row;
    return bakedRows[at.x] * weights.x + bakedRows[at.y] * weights.y + bakedRows[at.z] * weights.z + bakedRows[at.w] * weights.w;
}

vec4 blend(uint row) {
    if (instance.w != 0u) {
        vec4 pose = baked(instance.y, row);
        uint share = instance.w >> 24;
        return share == 0u ? pose : mix(pose, baked((instance.w & 0xFFFFFFu) - 1u, row), float(share) / 255.0);
    }
    uvec4 at = (bones + instance.y) * 3u + row;
    return boneRows[at.x] * weights.x + boneRows[at.y] * weights.y + boneRows[at.z] * weights.z + boneRows[at.w] * weights.w;
}
#endif

// Nearly a sine, and much faster.
float wave(float x) {
    float turn = fract(x * .15915494 + .5) * 2.0 - 1.0;
    return 4.0 * turn * (1.0 - abs(turn));
}

// The place and the normal in the world.
void toWorld(out vec3 place, out vec3 direction) {
    vec4 p = vec4(position, 1.0);
    vec3 n = normal;
#ifdef SKINNED
    vec4 x = blend(0u), y = blend(1u), z = blend(2u);
    p.xyz = vec3(dot(x, p), dot(y, p), dot(z, p));
    n = vec3(dot(x.xyz, n), dot(y.xyz, n), dot(z.xyz, n));
#else
    if (instance.w != 0u) {
        // Sheet metal that was hit swings, each part of it in its own time.
        vec2 hit = unpackHalf2x16(instance.w);
        p.xyz += n * hit.x * wave(hit.y + dot(position, vec3(5.0, 7.0, 4.0)));
    }
#endif
    place = vec3(dot(rowX, p), dot(rowY, p), dot(rowZ, p));
    direction = normalize(vec3(dot(rowX.xyz, n), dot(rowY.xyz, n), dot(rowZ.xyz, n)));
}

vec3 paletteColor(uint slot) {
#ifndef SKINNED
    // Burnt out, whatever colour it had. The soot is warm, because paint also mirrors the blue sky.
    if (instance.w != 0u && unpackHalf2x16(instance.w).y < 0.0)
        return vec3(.19, .14, .05);
#endif
    return slot == 0u ? vec3(1.0) : unpackUnorm4x8(colors[instance.x + slot - 1u]).rgb;
}
