// Adds lamps to a picture of the ground around the camera: their light, and in alpha the height it comes from.
#ifdef VERTEX
struct Lamp { vec4 place, light, cone; };

layout(std430, binding = 3) readonly buffer Lamps { Lamp lamps[]; };

layout(location = 0) uniform vec4 area;

flat out Lamp lamp;
out vec2 away, inPicture;

void main() {
    lamp = lamps[gl_InstanceID];
    away = (vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0) * lamp.place.w;
    inPicture = (lamp.place.xz + away) * area.xy + area.zw;
    gl_Position = vec4(inPicture, 0.0, 1.0);
}
#else
struct Lamp { vec4 place, light, cone; };

flat in Lamp lamp;
in vec2 away, inPicture;
out vec4 result;

void main() {
    float distance = length(away);
    float reach = max(1.0 - distance / lamp.place.w, 0.0);
    float ahead = dot(away / max(distance, .01), lamp.cone.xy);
    float cone = lamp.cone.z <= -1.0 ? 1.0 : smoothstep(lamp.cone.z, mix(lamp.cone.z, 1.0, .5), ahead);
    // Everything outside of the picture takes the light of its outermost texels, so light fades out before them.
    vec2 edge = .997 - abs(inPicture);
    float inside = clamp(min(edge.x, edge.y) * 8.0, 0.0, 1.0);
    vec3 light = lamp.light.rgb * reach * reach * cone * inside;
    result = vec4(light, dot(light, vec3(1.0)) * lamp.place.y);
}
#endif
