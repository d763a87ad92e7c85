// Draws the back faces of an enlarged copy of a mesh, of which only an edge is visible around the mesh itself.
#include "View.glsl"

#ifdef VERTEX
#include "Vertex.glsl"

uniform vec4 _OutLineScale = vec4(0.0);
uniform vec4 _OutLineOffset = vec4(0.0);

void main() {
    vec3 place, n;
    toWorld(place, n);
    vec3 growth = position * _OutLineScale.xyz + _OutLineOffset.xyz;
    place += vec3(dot(rowX.xyz, growth), dot(rowY.xyz, growth), dot(rowZ.xyz, growth));
    gl_Position = viewProjection * vec4(place, 1.0);
}
#else
uniform vec4 _OutLineColor = vec4(1.0);

out vec4 result;

void main() { result = finish(_OutLineColor.rgb); }
#endif
