// The glow around a lamp: a soft disc that faces the camera, at the place and in the size of an instance. It fades with
// distance, or a street full of lamps would add up to a false sun. With FAR it shines to the horizon, as the lamps of cars do.
#include "View.glsl"

#ifdef VERTEX
#include "Vertex.glsl"

out vec3 light;
out vec2 place;

void main() {
    vec3 center = vec3(rowX.w, rowY.w, rowZ.w);
    // Fog glows far around.
    float size = length(vec3(rowX.x, rowY.x, rowZ.x)) * (1.0 + min(haze.w * 80.0, 1.0));
    vec3 aside = normalize(screenRight.xyz) * position.x + normalize(screenUp.xyz) * position.y;
    gl_Position = viewProjection * vec4(center + aside * size, 1.0);
    vec3 shown = paletteColor(1u);
    float away = length(eye.xyz - center);
#ifdef FAR
    light = shown * darkness * .55 * max(exp(-.022 * away), min(away * .012, 2.0) * exp(-.0007 * away));
#else
    light = shown * darkness * .55 * exp(-.022 * away);
#endif
    // Through water, which is far denser than any fog, no light comes from afar.
    light *= exp(-max(haze.w - .04, 0.0) * away);
    place = position.xy * 2.0;
}
#else
in vec3 light;
in vec2 place;
out vec4 result;

void main() {
    float near = max(1.0 - dot(place, place), 0.0);
    result = vec4(light * near * near * near, 1.0);
}
#endif
