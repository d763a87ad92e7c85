// What is sewn on clothes, drawn for each pixel from its place on the body at rest: sharp at any distance, without textures.
// The vertex's extra byte says how the piece is cut.
const uint hoodie = 1u, plain = 2u, stripes = 3u, jacket = 4u, coat = 5u, trousers = 6u, shoe = 7u, badge = 8u;

float within(float distance, float half_) {
    float soft = fwidth(distance);
    return 1.0 - smoothstep(half_ - soft, half_ + soft, abs(distance));
}

// The same again after each period.
float bands(float at, float period, float half_) {
    float soft = fwidth(at);
    return 1.0 - smoothstep(half_ - soft, half_ + soft, abs(mod(at, period) - period * .5));
}

float stroke(vec2 at, vec2 from, vec2 to, float half_) {
    vec2 way = to - from;
    float share = clamp(dot(at - from, way) / dot(way, way), 0.0, 1.0);
    return within(length(at - from - way * share), half_);
}

vec3 clothDetail() {
    if (cut == 0u)
        return vec3(1.0);
    vec2 at = vec2(abs(atRest.x), seam.y);
    float front = step(0.0, atRest.z);
    float line = 0.0, other = 0.0;
    if (cut == hoodie) {
        line = front * max(max(stroke(at, vec2(0.0, .168), vec2(.060, .168), .0016), stroke(at, vec2(.060, .168), vec2(.112, .075), .0016)),
            stroke(at, vec2(.112, .075), vec2(.112, .030), .0016));
        other = front * max(stroke(at, vec2(.034, .392), vec2(.030, .318), .0034), stroke(at, vec2(.030, .318), vec2(.030, .308), .0055));
    } else if (cut == plain || cut == stripes || cut == badge) {
        other = within(seam.x, .013);
        if (cut == stripes)
            other = max(other, step(.02, seam.y) * bands(seam.y, .052, .0055));
        else if (cut == badge)
            other = max(other, front * within(length(at - vec2(0.0, .27)), .026));
    } else if (cut == jacket || cut == coat) {
        other = cut == jacket ? front * within(at.x, .0045) : 0.0;
        line = front * max(stroke(at, vec2(.070, .130), vec2(.100, .055), .0018), within(seam.x - .020, .0014));
        if (cut == coat) {
            line = max(line, front * within(atRest.x + .022, .0014));
            float round = length(vec2(atRest.x - .004, mod(seam.y, .085) - .0425)) - .0085;
            other = front * step(.06, seam.y) * step(seam.y, .40) * (1.0 - smoothstep(-.001, .001, round));
        }
    } else if (cut == trousers) {
        line = max(front * max(within(atRest.x, .0012) * step(-.10, seam.y), stroke(at, vec2(.075, -.012), vec2(.128, -.062), .0016)), within(seam.x - .034, .0014));
    } else if (cut == shoe) {
        other = step(.0, seam.y) * step(seam.y, .063) * bands(seam.y, .021, .0032) * within(seam.x, .021);
    }
    return mix(vec3(1.0 - .5 * line), trim, other);
}
