// Light on a quad in the air, which has no side of its own.
#include "Quad.glsl"

layout(binding = 1) uniform sampler2D fromAbove;

// Light of street lamps, which is strongest near the ground.
vec3 lamplight() {
    return lamps.rgb * textureLod(fromAbove, position.xz * mapPlace.xy + mapPlace.zw, 0.0).g * exp(-max(position.y - 1.0, 0.0) * .16);
}

// The light of the day on something thin, or its own glow. Haze makes it fade.
vec4 litColor() {
    vec3 albedo = color.rgb * color.rgb;
    vec3 day = albedo * (above.rgb * .7 + below.rgb * .3 + sun.rgb * .45 + lamplight() * .8);
    float distance = length(eye.xyz - position);
    float fog = min(1.0 - exp(-distance * haze.w), .9);
    return vec4(mix(tone(day), color.rgb, float(surface.z) / 255.0), color.a * (1.0 - fog));
}
