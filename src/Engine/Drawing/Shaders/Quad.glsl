// Vertices of quads that are made anew in each frame, already in the world.
layout(location = 0) in vec3 position;
layout(location = 2) in vec4 color;
layout(location = 3) in uvec4 surface;
layout(location = 4) in vec2 uv;

// The light of the day on something thin, or its own glow. Haze makes it fade.
vec4 litColor() {
    vec3 albedo = color.rgb * color.rgb;
    vec3 day = albedo * (above.rgb * .7 + below.rgb * .3 + sun.rgb * .45);
    float distance = length(eye.xyz - position);
    float fog = min(1.0 - exp(-distance * haze.w), .9);
    return vec4(mix(tone(day), color.rgb, float(surface.z) / 255.0), color.a * (1.0 - fog));
}
