// Sunlight and the map from above, for each pixel.
layout(binding = 0) uniform sampler2DShadow sunShadow;

// R: share of the sky that is seen, G: light of lamps, B: height of what hides the sky, A: height of the sun's shadow.
layout(binding = 1) uniform sampler2D fromAbove;

const float metresPerUnit = 127.5;

#ifdef CRISP_SHADOWS
// A tile for each of those whose shadows are exact.
layout(binding = 3) uniform sampler2DShadow crispShadows;

float crispSunlight(vec3 place) {
    const float t = .6 / 1024.0;
    float lit = 1.0;
    for (int i = 0; i < 4; i++) {
        vec2 at = place.xy * crispPlaces[i].xy + crispPlaces[i].zw;
        vec2 edge = abs(at - .5);
        if (max(edge.x, edge.y) > .495)
            continue;
        vec3 tile = vec3((at + vec2(i & 1, i >> 1)) * .5, place.z);
        lit = min(lit, .25 * (textureLod(crispShadows, tile + vec3(-t, -t * .4, 0), 0.0)
            + textureLod(crispShadows, tile + vec3(t * .4, -t, 0), 0.0)
            + textureLod(crispShadows, tile + vec3(t, t * .4, 0), 0.0) + textureLod(crispShadows, tile + vec3(-t * .4, t, 0), 0.0)));
    }
    return lit;
}
#endif

// 1 in the sun. Beyond the shadow map's edge the map from above knows more roughly.
float sunlight(vec3 place, float height, float shadowHeight) {
#ifdef CRISP_SHADOWS
    float crisp = crispSunlight(place);
#else
    const float crisp = 1.0;
#endif
    vec2 edge = abs(place.xy - .5);
    if (max(edge.x, edge.y) > .495)
        return shadowHeight > 0.0 ? clamp((height - shadowHeight * metresPerUnit) * .45 + .54, 0.0, 1.0) : 1.0;
#ifdef SOFT_SHADOWS
    float t = shadowTexel * .75;
    return crisp * .25 * (texture(sunShadow, place + vec3(-t, -t * .4, 0)) + texture(sunShadow, place + vec3(t * .4, -t, 0))
        + texture(sunShadow, place + vec3(t, t * .4, 0)) + texture(sunShadow, place + vec3(-t * .4, t, 0)));
#elif defined(VERTEX)
    return crisp;
#else
    // Near the camera a single sample shows each texel as a step, so two are mixed. Farther away both read the same place. That is faster
    // than a branch on processors that draw, since they execute both sides.
    float t = gl_FragCoord.w < 1.0 / 25.0 ? 0.0 : shadowTexel * .6;
    return crisp * .5 * (textureLod(sunShadow, place + vec3(-t, t * .5, 0), 0.0) + textureLod(sunShadow, place + vec3(t, -t * .5, 0), 0.0));
#endif
}

// How much of the sky's light arrives.
float openness(vec4 map, float height) {
    float seen = min(1.0, map.r + max(height, 0.0) / (map.b * metresPerUnit + 1.0) * (1.0 - map.r));
    return .30 + .70 * seen * seen;
}

#ifdef LAMPS
// Light of lamps around the camera; alpha: the height it comes from, weighted with the light.
layout(binding = 2) uniform sampler2D lampLight;

vec3 lampsAt(vec2 place, float height) {
    vec4 light = texture(lampLight, place);
    float from = light.a / max(light.r + light.g + light.b, 1e-4);
    return light.rgb * exp(-.28 * abs(height - from));
}

#ifdef CRISP_SHADOWS
// Shadow maps of the two lamps that aren't in lampLight, side by side.
layout(binding = 6) uniform sampler2DShadow lampShadows;

vec3 lampsWithShadows(vec3 place) {
    vec3 light = vec3(0.0);
    for (int i = 0; i < 2; i++) {
        float reach = max(1.0 - length(place.xz - lampPlaces[i].xz) / max(lampPlaces[i].w, .01), 0.0);
        if (reach == 0.0)
            continue;
        vec4 seen = lampViews[i] * vec4(place.x, place.y + .08, place.z, 1.0);
        vec3 at = vec3(seen.xy / seen.w * .5 + .5, seen.z / seen.w);
        float lit = 1.0;
        if (seen.w > .3 && max(abs(at.x - .5), abs(at.y - .5)) < .49) {
            const float t = 1.2 / 1024.0;
            vec3 tile = vec3((at.xy + vec2(i, 0)) * .5, at.z);
            lit = .25 * (textureLod(lampShadows, tile + vec3(-t, -t * .4, 0), 0.0)
                + textureLod(lampShadows, tile + vec3(t * .4, -t, 0), 0.0)
                + textureLod(lampShadows, tile + vec3(t, t * .4, 0), 0.0) + textureLod(lampShadows, tile + vec3(-t * .4, t, 0), 0.0));
        }
        light += lampLights[i].rgb * reach * reach * exp(-.28 * abs(place.y - lampPlaces[i].y)) * mix(1.0, lit, lampLights[i].w);
    }
    return light;
}
#endif
#endif
