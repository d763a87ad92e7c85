// Behind everything: fills what nothing has covered.
#include "View.glsl"

#ifdef VERTEX
out vec3 direction;
// The same direction for the stars, which turn around the pole.
out vec3 starDirection;

// Direction towards the celestial pole, for the latitude in SunAndMoon.cs.
const vec3 pole = vec3(0.0, .5736, .8192);

void main() {
    vec2 corner = vec2(gl_VertexID == 2 ? 3.0 : -1.0, gl_VertexID == 1 ? 3.0 : -1.0);
    gl_Position = vec4(corner, 0.0, 1.0);
    direction = forward.xyz + screenRight.xyz * corner.x + screenUp.xyz * corner.y;
    float turn = -horizon.w;
    starDirection = direction * cos(turn) + cross(pole, direction) * sin(turn) + pole * dot(pole, direction) * (1.0 - cos(turn));
}
#else
in vec3 direction, starDirection;
out vec4 result;

void main() {
    float toUnit = inversesqrt(dot(direction, direction));
    vec3 d = direction * toUnit;
    vec3 seen = skyColor(d.y);
    float near = max(dot(d, sunDirection.xyz), 0.0);
    float near4 = near * near * near * near, near16 = near4 * near4 * near4 * near4, near64 = near16 * near16 * near16 * near16;
    float glowing = near4 * near4 * near4 * .22 + near64 * near64 * .35;
    seen = mix(seen, halo.rgb, glowing * halo.w);
    seen = mix(seen, mix(halo.rgb, vec3(1.0), .6), smoothstep(.99955, .99970, near) * min(halo.w * 4.0, 1.0));
    vec3 s = starDirection * (toUnit * 170.0);
    vec3 cell = floor(s);
    float star = hash(cell.xy + cell.z * 17.0);
    vec3 away = fract(s) - .5;
    seen += step(.9985, star) * darkness * darkness * clamp(1.0 - dot(away, away) * 9.0, 0.0, 1.0) * smoothstep(.05, .4, d.y);
    vec3 fog = tone(haze.rgb);
    float low = max(1.0 - 3.2 * max(d.y, 0.0), 0.0);
    seen = mix(seen, fog, .75 * low * low * low * low);
    result = finish(seen);
}
#endif
