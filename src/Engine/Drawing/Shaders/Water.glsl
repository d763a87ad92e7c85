// Open water: the sky in small waves, and before a shore the shapes and lights of its houses.
#include "View.glsl"

#ifdef VERTEX
#include "Vertex.glsl"

out vec3 place;

void main() {
    vec3 n;
    toWorld(place, n);
    gl_Position = viewProjection * vec4(place, 1.0);
}
#else
uniform vec4 _BaseColor = vec4(.16, .42, .52, 1);

// The shore's line: direction towards it (x, z), its distance from the origin along it, and the height of its houses,
// 0 for none.
uniform vec4 _Shore = vec4(0);

in vec3 place;
out vec4 result;

void main() {
    vec3 toEye = eye.xyz - place;
    float distance = length(toEye);
    toEye /= distance;
    float calm = 1.0 / (1.0 + distance * .012);
    vec2 p = place.xz;
    vec2 slope = vec2(cos(p.x * .9 + p.y * .35 + eye.w * 1.1), cos(p.y * 1.3 - p.x * .5 + eye.w * 1.4)) * .035
        + vec2(cos(p.x * .21 - p.y * .13 + eye.w * .6), cos(p.y * .17 + p.x * .11 - eye.w * .5)) * .03;
    vec3 n = normalize(vec3(slope.x * calm, 1.0, slope.y * calm));
    vec3 r = reflect(-toEye, n);
    r.y = abs(r.y);

    float edge = pow(1.0 - max(dot(n, toEye), 0.0), 4.0);
    vec3 sky = skyColor(r.y);
    if (_Shore.w > 0.0) {
        float along = (_Shore.z - dot(p, _Shore.xy)) / max(dot(r.xz, _Shore.xy), 1e-3);
        vec2 hit = p + r.xz * along;
        float house = floor(dot(hit, vec2(-_Shore.y, _Shore.x)) / 14.0);
        float high = _Shore.w * (.35 + .65 * hash(vec2(house, 3.0)));
        if (along > 0.0 && r.y * along < high) {
            // No brighter than the walls themselves, which at dusk are darker than the sky.
            vec3 wall = mix(vec3(.66, .53, .47), vec3(.85, .76, .66), hash(vec2(house, 7.0))) * tone(above.rgb + sun.rgb * .4);
            sky = mix(mix(wall, tone(haze.rgb), .45), horizon.rgb * .5, darkness);
            // Lamps and shop fronts: soft streaks, from close by too.
            float shore = dot(hit, vec2(-_Shore.y, _Shore.x)) / 3.5;
            float lamp = step(.72, hash(vec2(floor(shore), 5.0))) * (1.0 - abs(fract(shore) * 2.0 - 1.0)) * exp(-.18 * abs(r.y * along - 4.0));
            sky += vec3(1.0, .75, .4) * lamp * darkness;
        }
    }
    vec3 deep = _BaseColor.rgb * _BaseColor.rgb * (above.rgb + sun.rgb * .5);
    vec3 light = mix(deep, sky * sky, .12 + .80 * edge);
    light += sun.rgb * pow(max(dot(r, sunDirection.xyz), 0.0), 240.0) * 2.0;
    float fog = min(1.0 - exp(-distance * haze.w * .6), .9);
    result = finish(tone(mix(light, haze.rgb, fog)));
}
#endif
