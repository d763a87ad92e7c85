// Soft light that was worked out beforehand, in place of the map from above: which share of the sky's light arrives, in the
// colour of what it bounced off. It follows the hour, as the sky does.
OUT vec2 lightMapPlace;
OUT vec3 facing;

uniform vec4 _CustomLightMapTex_ST = vec4(1.0, 1.0, 0.0, 0.0);

#ifndef VERTEX
uniform sampler2D _CustomLightMapTex;

// RGB: where most of the light comes from, A: the share that comes from everywhere.
uniform sampler2D _CustomLightMapDirTex;

vec3 bakedLight() {
    vec3 light = texture(_CustomLightMapTex, lightMapPlace).rgb;
    vec4 from = texture(_CustomLightMapDirTex, lightMapPlace);
    return light * light * mix(.5 + .5 * dot(normalize(facing), from.xyz * 2.0 - 1.0), 1.0, from.w);
}
#endif
