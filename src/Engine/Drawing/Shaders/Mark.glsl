// What bullets, fire, blood and paint leave on a surface. Places run from -1 to 1.
#include "View.glsl"
#include "Light.glsl"

#ifdef VERTEX
#include "Quad.glsl"

layout(location = 1) in vec3 normal;

out vec2 place;
out vec3 ambient;
out vec3 sunlit;
out vec3 lamplit;
out vec3 shadowPlace;
out vec3 mapPlaceAndHeight;
out float opacity;
flat out uint kind;
flat out float seed;

void main() {
    gl_Position = viewProjection * vec4(position, 1.0);
    place = uv;
    kind = surface.y;
    seed = float(surface.w);
    vec3 albedo = color.rgb * color.rgb;
    float lit = max(dot(normal, sunDirection.xyz), 0.0);
    ambient = albedo * mix(below.rgb, above.rgb, normal.y * .5 + .5);
    sunlit = albedo * sun.rgb * lit * smoothstep(0.0, .3, lit);
    lamplit = albedo * lamps.rgb * (.68 + .32 * normal.y) * exp(-max(position.y - 1.0, 0.0) * .16);
    shadowPlace = (sunView * vec4(position + normal * (shadowGap + .02), 1.0)).xyz;
    mapPlaceAndHeight = vec3((position.xz + normal.xz * .7) * mapPlace.xy + mapPlace.zw, position.y);
    opacity = color.a * exp(-length(eye.xyz - position) * haze.w);
}
#else
in vec2 place;
in vec3 ambient;
in vec3 sunlit;
in vec3 lamplit;
in vec3 shadowPlace;
in vec3 mapPlaceAndHeight;
in float opacity;
flat in uint kind;
flat in float seed;
out vec4 result;

const uint bulletHole = 0u, scorch = 1u;

// How far the edge lies from the middle, in each direction.
float ragged(float angle, float rough) {
    return 1.0 + rough * (sin(angle * 3.0 + seed) * .5 + sin(angle * 7.0 + seed * 1.7) * .35 + sin(angle * 13.0 + seed * 2.3) * .2);
}

// A splash with drops that flew on.
float splash() {
    float near = length(place), angle = atan(place.y, place.x);
    float spikes = .5 + .5 * sin(angle * 9.0 + seed);
    float covered = smoothstep(.02, -.02, near - .44 * ragged(angle, .3) - .22 * spikes * spikes * spikes);
    for (int i = 0; i < 7; i++) {
        vec2 own = vec2(hash(vec2(seed, float(i))), hash(vec2(float(i) + 3.0, seed)));
        float turn = own.x * 6.2832, size = .035 + .06 * own.y;
        vec2 drop = vec2(cos(turn), sin(turn)) * (.62 + .3 * own.y);
        covered = max(covered, smoothstep(.02, -.02, length(place - drop) - size));
    }
    return covered;
}

void main() {
    float near = length(place), angle = atan(place.y, place.x), shown;
    vec3 tint = vec3(1.0);
    if (kind == bulletHole) {
        // A dark hole in a chipped, lighter rim.
        float hole = smoothstep(.05, -.05, near - .26 * ragged(angle, .12));
        float rim = smoothstep(.06, -.06, near - .66 * ragged(angle, .3));
        shown = max(hole, rim * .9);
        tint = mix(vec3(1.0), vec3(.015), hole);
    } else if (kind == scorch) {
        float reach = near / (.8 * ragged(angle, .14));
        shown = .85 * smoothstep(1.0, .2, reach);
    } else
        shown = splash();
    if (shown < .01)
        discard;
    vec4 map = texture(fromAbove, mapPlaceAndHeight.xy);
    vec3 light = ambient * openness(map, mapPlaceAndHeight.z)
        + sunlit * sunlight(shadowPlace, mapPlaceAndHeight.z, map.a) + lamplit * map.g;
    result = vec4(tone(light * tint), shown * opacity);
}
#endif
