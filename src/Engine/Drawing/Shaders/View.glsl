// What all shaders know of the camera and the light: ViewConstants.cs holds the same fields.
layout(std140, binding = 0) uniform View {
    mat4 viewProjection;
    mat4 sunView;
    vec4 screenRight, screenUp, forward;
    vec4 eye;
    vec4 sunDirection;
    vec4 sun;
    vec4 halo;
    vec4 above, below;
    vec4 zenith, horizon;
    vec4 haze;
    vec4 lamps;
    vec4 mapPlace;
    vec4 lampPlace;
    vec4 various;
    vec4 crispPlaces[4];
    vec4 ripplePlace;
    vec4 probes;
    vec4 aside;
    vec4 subject;
    vec4 roomX, roomY, roomZ, roomHalf, roomAbove, roomBelow, roomLamp;
    mat4 lampViews[2];
    vec4 lampPlaces[2], lampLights[2];
};

#define overcast sunDirection.w
#define wetness sun.w
#define snow zenith.w
#define signsLit above.w
#define shopsLit below.w
#define darkness various.x
#define shadowTexel various.y
#define keepsCoverage various.z
#define shadowGap various.w

// From linear light to what the screen shows, and back.
vec3 tone(vec3 light) { return sqrt(1.28 * light / (1.0 + .44 * light)); }
vec3 untone(vec3 seen) { seen *= seen; return seen / (1.28 - .44 * seen); }

// Returns the sky's screen colour without sun and stars. Y is the height of the direction.
vec3 skyColor(float y) {
    float low = max(1.0 - 1.15 * max(y, 0.0), 0.0);
    return mix(zenith.rgb, horizon.rgb, low * low * sqrt(low));
}

// Returns how far an object has faded into the sky, from 0 to 1. This hides the edge of the world from players in the air.
float fading(float distance, float from, float to) { return smoothstep(from, to, distance) * smoothstep(25.0, 90.0, eye.y); }

// Returns 1 inside the nearest lit room and 0 outside, with a transition as thick as its walls.
float indoors(vec3 place, out vec3 local) {
    vec4 at = vec4(place, 1.0);
    local = vec3(dot(roomX, at), dot(roomY, at), dot(roomZ, at));
    vec3 away = abs(local) - roomHalf.xyz;
    return 1.0 - clamp(max(away.x, max(away.y, away.z)) * 4.0, 0.0, 1.0);
}

// Returns the light of the sky and the ground on a surface with this normal: warm towards the sun, cool away from it.
vec3 softLight(vec3 n) { return mix(below.rgb, above.rgb, n.y * .5 + .5) * (1.0 + dot(n, aside.xyz) * vec3(1.0, .8, .5)); }

float hash(vec2 p) {
    p = fract(p * vec2(.1031, .1030));
    p += dot(p, p.yx + 33.33);
    return fract((p.x + p.y) * p.x);
}

// Alpha carries the brightness, by which edges are smoothed.
vec4 finish(vec3 seen) {
    return vec4(seen, keepsCoverage > 0.0 ? 1.0 : dot(seen, vec3(.3, .59, .11)));
}
