// Part of a wall's pixel: panes in the cells of a wall seen from afar. The vertex's extra byte holds the pane's size in
// sixteenths of a cell: width in the upper four bits, height in the lower.
    float pane = floor(wall.z / 16.0 + .01);
    vec2 size = vec2(pane, wall.z - pane * 16.0) / 32.0;
    // Share of the pixel that the pane covers. Far away, where pixels are as large as cells, all have the same, and no pattern flickers.
    vec2 pixel = fwidth(wall.xy) + 1e-4;
    vec2 covered = mix(clamp((size - abs(fract(wall.xy) - .5)) / pixel + .5, 0.0, 1.0), size * 2.0, smoothstep(.35, .8, pixel));
    float share = covered.x * covered.y;
    if (wall.z > 0.0 && share > 0.0) {
        float own = hash(floor(wall.xy));
        vec3 panes = mix(vec3(.030, .075, .105), untone(zenith.rgb) * .35 + ambient * .2, .5) + sunlit * .06 * inSun;
        if (own < lamps.w)
            panes = vec3(1.5, 1.02, .5) * (.5 + .5 * fract(own * 57.0));
        bool hasBlind = own >= lamps.w && fract(own * 7.0) < .4 && fract(wall.y) > .5 + size.y * (fract(own * 31.0) * 1.6 - .6);
        light = mix(light, hasBlind ? mix(light * .8, light, hazy) : mix(panes, haze.rgb, hazy), share);
    }
