// One step of the rings on the water: x is the height of a cell, y what it was before.
#ifdef VERTEX
void main() {
    vec2 corner = vec2(gl_VertexID == 2 ? 3.0 : -1.0, gl_VertexID == 1 ? 3.0 : -1.0);
    gl_Position = vec4(corner, 0.0, 1.0);
}
#else
layout(binding = 0) uniform sampler2D before;

// Cells by which the area has moved on.
layout(location = 0) uniform vec2 shift;
layout(location = 1) uniform int count;
layout(location = 2) uniform vec4 stirred[8];

out vec4 result;

float heightAt(ivec2 at) { return texelFetch(before, clamp(at, ivec2(0), textureSize(before, 0) - 1), 0).r; }

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy) + ivec2(shift), size = textureSize(before, 0);
    if (any(lessThan(at, ivec2(0))) || any(greaterThanEqual(at, size))) {
        result = vec4(0.0);
        return;
    }
    vec2 here = texelFetch(before, at, 0).rg;
    float around = heightAt(at + ivec2(1, 0)) + heightAt(at - ivec2(1, 0)) + heightAt(at + ivec2(0, 1)) + heightAt(at - ivec2(0, 1));
    float height = here.r + (here.r - here.g) * .992 + (around - 4.0 * here.r) * .17;
    for (int i = 0; i < count; i++) {
        vec2 away = (gl_FragCoord.xy - stirred[i].xy) / stirred[i].z;
        height += stirred[i].w * exp(-dot(away, away));
    }
    // Waves fade out near the edge, so that it doesn't reflect them.
    vec2 edge = min(gl_FragCoord.xy, vec2(size) - gl_FragCoord.xy);
    height *= .997 * smoothstep(0.0, 24.0, min(edge.x, edge.y));
    result = vec4(height, here.r, 0.0, 1.0);
}
#endif
