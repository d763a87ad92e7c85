// Clouds of round shapes, bright above, that take the haze's colour far away.
#include "View.glsl"

#ifdef VERTEX
#include "Vertex.glsl"

out vec3 seen;

void main() {
    vec3 place, n;
    toWorld(place, n);
    // Each cloud shrinks to its centre while the closed layer of clouds covers the sky.
    place = mix(place, vec3(rowX.w, rowY.w, rowZ.w), smoothstep(.7, .85, overcast));
    gl_Position = viewProjection * vec4(place, 1.0);
    float upper = smoothstep(-.6, .8, n.y);
    float sunny = dot(n, sunDirection.xyz) * .5 + .5;
    vec3 bright = min(tone(sun.rgb * .62 + above.rgb * .85), vec3(.985));
    vec3 dim = mix(bright, mix(horizon.rgb, zenith.rgb, .35), .55);
    seen = mix(dim, bright, upper * .65 + sunny * .35);
    seen = mix(seen, horizon.rgb, .10 + .5 * smoothstep(600.0, 2600.0, length(eye.xyz - place)));
    seen = mix(seen, mix(horizon.rgb, zenith.rgb, .3), .85 * smoothstep(.55, .9, overcast));
}
#else
in vec3 seen;
out vec4 result;

void main() {
    result = finish(seen);
}
#endif
