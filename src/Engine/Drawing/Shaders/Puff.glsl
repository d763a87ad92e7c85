// A round puff of smoke, dust or fire, lit as a ball with a ragged edge.
#include "View.glsl"

#ifdef VERTEX
#include "QuadLight.glsl"

out vec4 bright;
out vec3 dim;
out vec3 place;
out vec3 light;

void main() {
    gl_Position = viewProjection * vec4(position, 1.0);
    float turn = float(surface.w) * (6.2832 / 256.0);
    place = vec3(uv.x * 2.0 - 1.0, 1.0 - uv.y * 2.0, turn);
    // The light as the turned quad sees it: from the right, from above, from before it.
    vec2 across = vec2(dot(sunDirection.xyz, normalize(screenRight.xyz)), dot(sunDirection.xyz, normalize(screenUp.xyz)));
    across = mix(across, vec2(0.0, 1.0), .4);
    float s = sin(turn), c = cos(turn);
    light = vec3(across.x * c + across.y * s, across.y * c - across.x * s, .35);

    vec3 albedo = color.rgb * color.rgb;
    vec3 fromLamps = lamplight();
    float own = float(surface.z) / 255.0;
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
out vec4 result;

void main() {
    float ragged = sin(place.x * 5.0 + place.z * 3.0) * sin(place.y * 5.0 + place.z * 7.0);
    float thick = 1.0 - dot(place.xy, place.xy) * (1.12 + .22 * ragged);
    if (thick <= 0.0)
        discard;
    float sunny = dot(vec3(place.xy, sqrt(thick)), light) * .5 + .5 + .12 * ragged;
    result = vec4(mix(dim, bright.rgb, clamp(sunny, 0.0, 1.0)), bright.a * min(thick * (.9 + 1.6 * bright.a), 1.0));
}
#endif
