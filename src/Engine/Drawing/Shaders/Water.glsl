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

// The shore's line: direction towards it (x, z), its distance from the origin along it, and the height that the houses'
// alpha 1 stands for; 0 for no shore.
uniform vec4 _Shore = vec4(0);

// Colours and heights of the houses along the shore, and the metres to both sides that the texture covers.
uniform sampler2D _ShoreLine;
uniform vec4 _ShoreReach = vec4(1);

in vec3 place;
out vec4 result;

#ifdef RIPPLES
layout(binding = 4) uniform sampler2D ripples;

// Returns the slope of the rings around people who wade.
vec2 rings() {
    vec2 at = place.xz * ripplePlace.xy + ripplePlace.zw;
    vec2 edge = abs(at - .5);
    if (ripplePlace.x == 0.0 || max(edge.x, edge.y) > .49)
        return vec2(0.0);
    vec2 cell = 1.0 / vec2(textureSize(ripples, 0));
    vec2 rise = vec2(textureLod(ripples, at - vec2(cell.x, 0), 0.0).r - textureLod(ripples, at + vec2(cell.x, 0), 0.0).r,
        textureLod(ripples, at - vec2(0, cell.y), 0.0).r - textureLod(ripples, at + vec2(0, cell.y), 0.0).r);
    rise *= ripplePlace.x / (2.0 * cell);
    // Steep ones would mirror the sky above the eye in large patches.
    return rise / (1.0 + 4.0 * length(rise));
}
#endif

void main() {
    vec3 toEye = eye.xyz - place;
    float distance = length(toEye);
    toEye /= distance;
    float calm = 1.0 / (1.0 + distance * .012);
    vec2 p = place.xz;
    vec2 slope = vec2(cos(p.x * .9 + p.y * .35 + eye.w * 1.1), cos(p.y * 1.3 - p.x * .5 + eye.w * 1.4)) * .035
        + vec2(cos(p.x * .21 - p.y * .13 + eye.w * .6), cos(p.y * .17 + p.x * .11 - eye.w * .5)) * .03;
    slope *= calm;
#ifdef RIPPLES
    slope += rings();
#endif
    vec3 n = normalize(vec3(slope.x, 1.0, slope.y));
    vec3 r = reflect(-toEye, n);
    r.y = abs(r.y);

    float edge = pow(1.0 - max(dot(n, toEye), 0.0), 4.0);
    vec3 sky = skyColor(r.y);
    // Looking down, the player sees into the water instead of a reflection of the shore.
    float level = 1.0 - smoothstep(.16, .42, toEye.y);
    if (_Shore.w > 0.0 && level > 0.0) {
        // The waves bend what they mirror, but don't break it into pieces.
        vec3 m = normalize(reflect(-toEye, normalize(mix(vec3(0, 1, 0), n, .35))));
        float along = (_Shore.z - dot(p, _Shore.xy) + 22.0) / max(dot(m.xz, _Shore.xy), 1e-2);
        float at = dot(p + m.xz * along, vec2(_Shore.y, -_Shore.x));
        vec4 house = texture(_ShoreLine, vec2(at / (_ShoreReach.x * 2.0) + .5, .5));
        float rise = abs(m.y) * along, high = house.a * _Shore.w;
        float seen = along > 0.0 ? smoothstep(high + 2.0, high - 2.0, rise) * smoothstep(0.0, 3.0, high) * level : 0.0;
        // No brighter than the walls themselves, which at dusk are darker than the sky.
        vec3 wall = mix(house.rgb * tone(above.rgb + sun.rgb * .4), tone(haze.rgb), .35);
        sky = mix(sky, mix(wall, horizon.rgb * .5, darkness), seen * .85);
        // Lamps and shop fronts: soft streaks, from close by too.
        float shore = at / 3.5;
        float lamp = step(.72, hash(vec2(floor(shore), 5.0))) * (1.0 - abs(fract(shore) * 2.0 - 1.0)) * exp(-.18 * abs(rise - 4.0));
        sky += vec3(1.0, .75, .4) * lamp * darkness * level;
    }
    vec3 deep = _BaseColor.rgb * _BaseColor.rgb * (above.rgb + sun.rgb * .5);
    vec3 light = mix(deep, sky * sky, .12 + .80 * edge);
    // Ripples break the sun into a path of small glints. From afar they are too small to be seen.
    vec2 ripple = vec2(cos(p.x * 5.3 + p.y * 2.1 + eye.w * 2.3) + cos(p.x * 8.9 - p.y * 6.7 - eye.w * 3.1),
        cos(p.y * 6.1 - p.x * 2.9 + eye.w * 2.7) + cos(p.y * 10.7 + p.x * 7.3 + eye.w * 3.7)) * .07 / (1.0 + distance * .04);
    vec3 glint = reflect(-toEye, normalize(vec3(slope + ripple, 1.0).xzy));
    light += sun.rgb * pow(max(dot(glint, sunDirection.xyz), 0.0), 1200.0) * 1.5;
    float fog = min(1.0 - exp(-distance * haze.w * .6), .9);
    // Distant water takes the colour of the sky at the horizon.
    vec3 air = mix(horizon.rgb, tone(haze.rgb), .75);
    result = finish(mix(tone(mix(light, haze.rgb, fog)), air, fading(distance, 600.0, 1500.0)));
}
#endif
