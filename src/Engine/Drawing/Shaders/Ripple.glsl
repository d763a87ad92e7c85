// One step of the rings on the water: x is the height of a cell, y what it was before. Cells inside an obstacle have the y SOLID.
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

// Boxes that stand in the water: middle and half size in cells, and the direction of their width.
layout(location = 10) uniform int obstacles;
layout(location = 11) uniform vec4 boxes[12];
layout(location = 23) uniform vec2 along[12];

const float SOLID = 1000.0;

out vec4 result;

// Returns the height of a neighbour. An obstacle has the height of the water before it, which reflects the wave.
float heightAt(ivec2 at, float here) {
    vec2 cell = texelFetch(before, clamp(at, ivec2(0), textureSize(before, 0) - 1), 0).rg;
    return cell.g == SOLID ? here : cell.r;
}

bool isSolid(vec2 at) {
    for (int i = 0; i < obstacles; i++) {
        vec2 away = at - boxes[i].xy;
        if (all(lessThan(abs(vec2(dot(away, along[i]), dot(away, vec2(-along[i].y, along[i].x)))), boxes[i].zw)))
            return true;
    }
    return false;
}

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy) + ivec2(shift), size = textureSize(before, 0);
    if (any(lessThan(at, ivec2(0))) || any(greaterThanEqual(at, size))) {
        result = vec4(0.0);
        return;
    }
    if (isSolid(gl_FragCoord.xy)) {
        result = vec4(0.0, SOLID, 0.0, 1.0);
        return;
    }
    vec2 here = texelFetch(before, at, 0).rg;
    if (here.g == SOLID)
        here = vec2(0.0);
    float around = heightAt(at + ivec2(1, 0), here.r) + heightAt(at - ivec2(1, 0), here.r) + heightAt(at + ivec2(0, 1), here.r)
        + heightAt(at - ivec2(0, 1), here.r);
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
