// A puff of smoke or dust, lit as a lumpy ball, or with a light of its own a tongue of fire that points upwards.
#include "View.glsl"

#ifdef VERTEX
#include "QuadLight.glsl"

out vec4 bright;
out vec3 dim;
out vec3 place;
out vec3 light;
flat out vec2 upwards;
flat out float burning;

void main() {
    gl_Position = viewProjection * vec4(position, 1.0);
    float turn = float(surface.w) * (6.2832 / 256.0);
    place = vec3(uv.x * 2.0 - 1.0, 1.0 - uv.y * 2.0, turn);
    // The light as the turned quad sees it: from the right, from above, from before it.
    vec2 across = vec2(dot(sunDirection.xyz, normalize(screenRight.xyz)), dot(sunDirection.xyz, normalize(screenUp.xyz)));
    across = mix(across, vec2(0.0, 1.0), .4);
    float s = sin(turn), c = cos(turn);
    light = vec3(across.x * c + across.y * s, across.y * c - across.x * s, .35);
    upwards = vec2(s, c);

    vec3 albedo = color.rgb * color.rgb;
    vec3 fromLamps = lamplight();
    float own = float(surface.z) / 255.0;
    burning = own;
    float fog = min(1.0 - exp(-length(eye.xyz - position) * haze.w), .9);
    vec3 day = tone(albedo * (above.rgb + sun.rgb * .8 + fromLamps));
    bright = vec4(mix(day, color.rgb, own), color.a * (1.0 - fog));
    dim = mix(tone(albedo * (mix(above.rgb, below.rgb, .5) * .65 + sun.rgb * .08 + fromLamps * .6)), color.rgb * vec3(.92, .5, .36), own);
}
#else
in vec4 bright;
in vec3 dim;
in vec3 place;
in vec3 light;
flat in vec2 upwards;
flat in float burning;
out vec4 result;

void main() {
    // Large lumps with small ones on them, which are waves of three times the frequency.
    vec2 large = sin(vec2(place.x * 3.6 - place.y * 1.6, place.y * 3.6 + place.x * 1.6) + place.z * vec2(3.0, 7.0));
    vec2 small = large * (3.0 - 4.0 * large * large);
    float lumps = large.x * large.y + .6 * small.x * small.y;
    float ball = 1.0 - dot(place.xy, place.xy) * (1.15 + .15 * lumps);
    // Fire is wide below and pointed above, and waves run up in it.
    float height = dot(place.xy, upwards), side = place.x * upwards.y - place.y * upwards.x;
    side = (side + .14 * (height + 1.0) * sin(height * 3.5 - eye.w * 9.0 + place.z * 9.0)) * (1.7 + 1.2 * height);
    float tongue = 1.0 - side * side - height * height;
    float thick = mix(ball, tongue, burning);
    if (thick <= 0.0)
        discard;
    float sunny = dot(vec3(place.xy, sqrt(thick)), light) * .5 + .5 + .1 * lumps;
    float hot = thick * 1.3 - .3 * height;
    result = vec4(mix(dim, bright.rgb, clamp(mix(sunny, hot, burning), 0.0, 1.0)), bright.a * min(thick * (.9 + 1.1 * bright.a), 1.0));
}
#endif
