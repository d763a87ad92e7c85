// Vertices of quads that are made anew in each frame, already in the world.
layout(location = 0) in vec3 position;
layout(location = 2) in vec4 color;
layout(location = 3) in uvec4 surface;
layout(location = 4) in vec2 uv;
