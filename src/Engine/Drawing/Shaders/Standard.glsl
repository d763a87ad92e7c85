// Everything with a surface kind. Light is worked out for each vertex; pixels add shadows and the map from above.
#include "View.glsl"
#include "Light.glsl"

#ifdef VERTEX
#define OUT out
#else
#define OUT in
#endif

OUT vec3 ambient;
OUT vec3 sunlit;
OUT vec3 lamplit;
OUT vec3 glow;
OUT vec3 shadowPlace;
OUT vec3 mapPlaceAndHeight;
#ifdef WINDOWS
OUT vec3 wall;
OUT float hazy;
#endif
#ifdef PANE
OUT float opacity;
#endif
#ifdef CLOTH
// Place on the body at rest; metres from the hem and above the lower edge; how much lighter the trim is than the cloth.
OUT vec3 atRest;
OUT vec2 seam;
flat OUT vec3 trim;
flat OUT uint cut;
#endif
#ifdef ARC
// Metres along the way of the light that passes over the surface.
OUT float alongArc;
#endif
#ifdef LAMPS
OUT vec3 albedoInHaze;
OUT vec2 lampsPlace;
#endif
#ifdef PROBES
// Direction of the mirrored ray, as long as the distance to the camera; share of its light, and its blur in W; wetness of the ground.
OUT vec3 mirroredWay;
OUT vec4 mirrorShare;
OUT float puddle;
#endif
#ifdef LIGHT_MAP
#include "LightMap.glsl"
#endif

#ifdef VERTEX
#include "Vertex.glsl"

uniform vec4 _BaseColor = vec4(1.0);
#ifdef _CUSTOM_FOV
// Vertical field of view in degrees, in place of the camera's.
uniform vec4 _CustomFOV;
#endif

const uint paint = 1u, glass = 2u, metal = 3u, lamp = 4u, leaves = 5u, skin = 6u, windowWall = 7u, water = 8u, sign = 9u, display = 10u;

// The surface kinds' properties are compared, not looked up in an array: processors that draw would read it for each vertex by itself.

// Share of scattered light, light from behind the edge, mirror straight on, mirror at the edge.
vec4 scatter(uint kind) {
    return kind == paint ? vec4(1, 0, .045, .55) : kind == glass || kind == water ? vec4(.5, 0, .10, .75)
        : kind == metal ? vec4(.6, 0, .45, .45) : vec4(kind == lamp ? 0.0 : 1.0, kind == leaves ? .25 : kind == skin ? .45 : 0.0, 0, 0);
}

// Glint of the sun, how much the mirror takes the surface's colour, own light by day and by night.
vec4 shine(uint kind) {
    return vec4(kind == paint ? 1.6 : kind == glass || kind == water ? 2.0 : kind == metal ? .8 : 0.0, kind == metal ? 1.0 : 0.0,
        kind == lamp ? vec2(1.05, 2.2) : vec2(0));
}

// Windows with a glow below this value are shop windows.
const float shopPane = 1.5 / 255.0;

// Returns the movement in metres of a vertex that moves by 1: gusts pass over the city, and small objects flutter as well.
vec3 wind(vec3 at) {
    float gust = at.x * .45 + at.z * .3, time = eye.w;
    return vec3(wave(time * 1.6 + gust) + .45 * wave(time * 4.3 + gust * 2.6 + at.y), .5 * wave(time * 2.1 + gust * 1.3),
        .7 * wave(time * 1.3 + gust * 1.1 + 1.57));
}

// The room's lamp hangs below the middle of its ceiling; daylight comes in at the front.
vec3 roomLight(vec3 local, vec3 n) {
    vec3 way = vec3(0.0, roomHalf.y * .8, 0.0) - local;
    float distance = length(way);
    float facing = dot(n, roomX.xyz * way.x + roomY.xyz * way.y + roomZ.xyz * way.z) / max(distance, .1);
    float fromLamp = clamp((facing + .5) / 1.5, 0.0, 1.0) * 7.0 / (7.0 + distance * distance);
    float fromFront = (dot(n, roomZ.xyz) * .5 + .5) * clamp(.5 + .5 * local.z / roomHalf.z, 0.0, 1.0);
    return mix(roomBelow.rgb, roomAbove.rgb, n.y * .5 + .5) + roomLamp.rgb * fromLamp + above.rgb * (.55 * fromFront);
}

void main() {
    vec3 place, n;
    toWorld(place, n);
#if !defined(CLOTH) && !defined(SKINNED)
    if (surface.w > 0u && surface.x != windowWall)
        place += wind(place) * float(surface.w) * .002;
#endif
    gl_Position = viewProjection * vec4(place, 1.0);
#ifdef _CUSTOM_FOV
    gl_Position.xy *= length(screenUp) / tan(radians(_CustomFOV.x) * .5);
#endif

    vec4 s = scatter(surface.x);
    vec4 g = shine(surface.x);
    vec3 albedo = color.rgb * paletteColor(surface.y) * _BaseColor.rgb;
    albedo *= albedo;
    // Rain darkens what lies flat, and lets it shine a little, but for grass.
    float wet = surface.x == 0u ? wetness * smoothstep(.7, .95, n.y) : 0.0;
#if !defined(SKINNED) && !defined(CLOTH)
    if (snow > 0.0 && (surface.x <= 1u || surface.x == leaves)) {
        // Cars and feet keep dark streets half clear.
        float white = snow * smoothstep(.2, .7, n.y) * mix(.6, 1.0, smoothstep(.18, .3, albedo.g));
        albedo = mix(albedo, vec3(.94, .97, 1.0), white);
        wet *= 1.0 - white;
    }
#endif
    float shiny = wet * clamp(1.0 + 12.0 * (albedo.r - albedo.g), 0.0, 1.0);
    albedo *= 1.0 - .55 * wet;
    float shade = color.a * (.65 + .35 * color.a);

    vec3 toEye = eye.xyz - place;
    float distance = length(toEye);
    toEye /= distance;

    float lit = clamp((dot(n, sunDirection.xyz) + s.y) / (1.0 + s.y), 0.0, 1.0);
    lit *= smoothstep(0.0, .3, lit);
    // Skin gets more of the soft light, and dark skin most, so that faces are readable in the shade.
    float soft = surface.x == skin ? 2.5 - 1.5 * albedo.r : s.x;
    ambient = albedo * soft * shade * softLight(n);
    sunlit = albedo * s.x * sun.rgb * lit;
    if (surface.x == skin)
        sunlit *= mix(vec3(1.15, .9, .8), vec3(1.0), lit);

    vec3 mirrored = reflect(-toEye, n);
    float edge = 1.0 - max(dot(n, toEye), 0.0);
    edge *= edge * edge;
    vec3 sky = skyColor(mirrored.y);
    vec3 mirror = sky * sky * (s.z + s.w * edge + (.07 + .45 * edge) * shiny) * shade * mix(vec3(1.0), albedo, g.y);
#ifdef PROBES
    float near = probes.w * (1.0 - smoothstep(150.0, 200.0, distance));
    mirroredWay = mirrored * distance;
    puddle = shiny * near;
    mirrorShare = vec4((s.z + s.w * edge + .07 * wet) * shade * mix(vec3(1.0), albedo, g.y) * near,
        surface.x == glass ? 1.2 : wet > 0.0 ? .8 : 2.4);
    mirror *= 1.0 - near;
#endif
    ambient += mirror;
    float glint = max(dot(mirrored, sunDirection.xyz), 0.0);
    glint *= glint; glint *= glint; glint *= glint; glint *= glint; glint *= glint;
    glint *= glint * glint * glint * glint;
    sunlit += sun.rgb * glint * g.x;

    // Windows light up one after another: each at its own share of lit ones.
    float own = float(surface.z) / 255.0;
    glow = albedo * mix(g.z, g.w, darkness);
    if (surface.x == glass)
        glow += own > 0.0 && own <= lamps.w ? vec3(1.5, 1.02, .5) * (.55 + .45 * color.g) * (own < shopPane ? shopsLit : 1.0) : vec3(0.0);
    else
        glow += albedo * own * darkness * 2.2 * (surface.x == sign ? signsLit : surface.x == display ? shopsLit : 1.0);

    vec3 local;
    float inside = indoors(place, local);
    if (inside > 0.0) {
        glow += albedo * s.x * shade * roomLight(local, n) * inside;
        ambient *= 1.0 - inside;
        sunlit *= 1.0 - inside;
    }

    // Haze hides nine tenths of distant objects in clear air, and all of them under water.
    float fog = min(1.0 - exp(-distance * haze.w * mix(.35, 1.0, exp(-.007 * max(place.y, 0.0)))), clamp(haze.w * 10.0, .9, 1.0));
    fog = max(fog, fading(distance, 600.0, 1350.0));
    float clear = 1.0 - fog;
#ifdef PROBES
    mirrorShare.rgb *= clear;
    puddle *= clear;
#endif
    ambient *= clear;
    sunlit *= clear;
    // Most lamp light comes from above, which makes heads and cars look round at night. Car paint also gets baked shade; otherwise white
    // cars would seem to be lit from inside.
    float turned = surface.x == paint ? (.3 + .45 * n.y) * shade : .68 + .32 * n.y;
    lamplit = albedo * s.x * lamps.rgb * turned * exp(-max(place.y - 1.0, 0.0) * .16) * clear * (1.0 - inside);
    glow = glow * clear + haze.rgb * fog;

#ifdef LAMPS
    albedoInHaze = albedo * s.x * clear;
    lampsPlace = (place.xz + n.xz * .5) * lampPlace.xy + lampPlace.zw;
#endif
    // A little before the surface, or it would shade itself; crowns cast the shadow of a coarser crown.
    shadowPlace = (sunView * vec4(place + n * (surface.x == leaves ? .45 : shadowGap + .02), 1.0)).xyz;
    mapPlaceAndHeight = vec3((place.xz + n.xz * .7) * mapPlace.xy + mapPlace.zw, place.y);
#ifdef LIGHT_MAP
    lightMapPlace = uv * _CustomLightMapTex_ST.xy + _CustomLightMapTex_ST.zw;
    facing = n;
#endif
#ifdef WINDOWS
    wall = vec3(uv, surface.x == windowWall ? float(surface.w) : 0.0);
    hazy = fog;
#endif
#ifdef ARC
    alongArc = dot(place, vec3(.5, .8, .33));
#endif
#ifdef PANE
    opacity = (.66 + .34 * edge) * _BaseColor.a;
#endif
#ifdef CLOTH
    atRest = position;
    seam = uv;
    cut = surface.w;
    vec3 other = paletteColor(surface.y == 6u ? 7u : 4u);
    trim = cut == 0u ? vec3(1.0) : other * other / max(albedo, vec3(.01));
#endif
}
#else

out vec4 result;

#ifdef CLOTH
#include "Cloth.glsl"
#endif

#ifdef PROBES
layout(binding = 5) uniform samplerCubeArray surroundings;

vec3 mirroredLight() {
    vec3 share = mirrorShare.rgb;
    if (puddle > 0.0) {
        // At a flat angle, wet streets reflect lights and houses more strongly.
        float edge = 1.0 - abs(mirroredWay.y) / length(mirroredWay);
        edge *= edge;
        share += vec3(1.1 * puddle * edge * edge * edge);
    }
    if (max(share.r, max(share.g, share.b)) < .004)
        return vec3(0.0);
    vec3 seen = textureLod(surroundings, vec4(mirroredWay, probes.x), mirrorShare.w).rgb;
    if (probes.z > 0.0)
        seen = mix(seen, textureLod(surroundings, vec4(mirroredWay, probes.y), mirrorShare.w).rgb, probes.z);
    return seen * seen * share;
}
#endif

// Hides pixels between the camera and its subject, with a soft edge.
void uncoverSubject() {
    if (gl_FragCoord.w * subject.w <= 1.0)
        return;
    float noise = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(.06711, .00584))));
#if defined(CLOTH) || defined(SKINNED)
    // Other people stay visible in front of the subject, but one who stands right before the camera would fill the picture.
    float away = 1.0 / gl_FragCoord.w;
    if (away < subject.w - .5 && away < .7 + .3 * noise)
        discard;
#else
    // Taller than wide, as somebody who stands, but not when seen from above.
    vec2 away = (gl_FragCoord.xy - subject.xy) * vec2(1.9, 1.9 - .9 * normalize(screenUp.xyz).y) / subject.z;
    // Objects in the subject's hands stay visible. In front of the face, the margin for them is smaller.
    if (1.0 / gl_FragCoord.w > subject.w - (away.y > .3 ? .2 : .32))
        return;
    if (dot(away, away) < .7 + .5 * noise)
        discard;
#endif
}

void main() {
    uncoverSubject();
    vec4 map = texture(fromAbove, mapPlaceAndHeight.xy);
    float height = mapPlaceAndHeight.z;
    float inSun = sunlight(shadowPlace, height, map.a);
#ifdef LIGHT_MAP
    vec3 soft = ambient * bakedLight();
#else
    vec3 soft = ambient * openness(map, height);
#endif
    vec3 light = soft + sunlit * inSun + lamplit * map.g + glow;
#ifdef PROBES
    light += mirroredLight();
#endif
#ifdef LAMPS
    // What is white doesn't glow in somebody's headlights.
    vec3 fromLamps = lampsAt(lampsPlace, height);
#ifdef CRISP_SHADOWS
    vec2 here = (lampsPlace - lampPlace.zw) / lampPlace.xy;
    fromLamps += lampsWithShadows(vec3(here.x, height, here.y));
#endif
    vec3 near = albedoInHaze * fromLamps;
    light += near / (1.0 + 1.3 * near.g);
#endif
#ifdef WINDOWS
#include "Windows.glsl"
#endif
#ifdef CLOTH
    light *= clothDetail();
#endif
#ifdef ARC
    // A band of light as wide as a hand passes every two and a half seconds.
    float fromArc = (fract((alongArc - eye.w * .6) / 1.5) - .5) * 1.5 / .08;
    light += vec3(1.3, 1.05, .6) * exp(-fromArc * fromArc);
#endif
    result = finish(tone(light));
#ifdef PANE
    result.a = opacity;
#endif
}
#endif
