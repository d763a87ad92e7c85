// What is sewn on clothes, drawn for each pixel from its place on the body at rest: sharp at any distance, without textures.
// The vertex's extra byte says how the piece is cut.
const uint hoodie = 1u, plain = 2u, stripes = 3u, jacket = 4u, coat = 5u, trousers = 6u, shoe = 7u, badge = 8u, knit = 9u, polo = 10u,
    checks = 11u, gilet = 12u, raincoat = 13u, dress = 14u, joggers = 15u, pleats = 16u, singlet = 17u;

// Metres of cloth that a pixel shows, worked out once for all that is drawn on it.
float grain;

float within(float distance, float half_) { return clamp((half_ - abs(distance)) / (2.0 * grain) + .5, 0.0, 1.0); }

// Stripes that repeat after each period.
float bands(float at, float period, float half_) { return within(mod(at, period) - period * .5, half_); }

float stroke(vec2 at, vec2 from, vec2 to, float half_) {
    vec2 way = to - from;
    float share = clamp(dot(at - from, way) / dot(way, way), 0.0, 1.0);
    return within(length(at - from - way * share), half_);
}

// Calculates seams (line) and areas in the trim's colour (other) for the cuts from knit on.
void latestDetail(vec2 at, float front, inout float line, inout float other) {
    if (cut == knit) {
        // Two zigzags around the chest, dots between them.
        float zigzag = abs(fract(atRest.x / .056) - .5) * .034;
        other = max(max(within(seam.y - .335 - zigzag, .0048), within(seam.y - .225 - zigzag, .0048)),
            1.0 - smoothstep(.0045, .0065, length(vec2(fract(atRest.x / .056) - .5, (seam.y - .288) / .056) * .056)));
        other *= step(abs(atRest.x), .24);
        line = .35 * bands(atRest.x, .012, .0012) * step(other, .5);
    } else if (cut == polo) {
        other = max(within(seam.x, .010), front * stroke(at, vec2(0.0, .50), vec2(0.0, .405), .013));
        line = front * max(1.0 - smoothstep(.004, .006, length(vec2(atRest.x, seam.y - .425))),
            1.0 - smoothstep(.004, .006, length(vec2(atRest.x, seam.y - .465))));
    } else if (cut == checks) {
        float across = bands(atRest.x, .062, .013), along = bands(seam.y, .062, .013);
        other = .5 * across + .5 * along;
        line = max(.8 * max(bands(atRest.x + .031, .062, .0022), bands(seam.y + .031, .062, .0022)),
            front * within(atRest.x - .012, .0012));
    } else if (cut == gilet) {
        other = front * within(atRest.x, .0050);
        line = .5 * bands(seam.x + .039, .078, .0030);
    } else if (cut == raincoat) {
        line = front * max(within(atRest.x + .020, .0014),
            max(stroke(at, vec2(.070, .150), vec2(.130, .150), .0022), stroke(at, vec2(.070, .150), vec2(.070, .130), .0016)));
        float round = length(vec2(atRest.x, mod(seam.y, .095) - .0475)) - .0095;
        other = max(within(seam.x, .010), front * step(.09, seam.y) * step(seam.y, .47) * (1.0 - smoothstep(-.001, .001, round)));
    } else if (cut == dress) {
        other = max(within(seam.y, .015), within(seam.x - .040, .005));
        // Dots below the waist.
        vec2 dot_ = vec2(atan(atRest.x, atRest.z) * .16, seam.y);
        dot_.x += floor(dot_.y / .05) * .025;
        other = max(other, step(seam.y, -.03) * (1.0 - smoothstep(.0065, .0085, length(fract(dot_ / .05) * .05 - .025))));
    } else if (cut == joggers) {
        other = within(seam.x, .012);
        line = front * stroke(at, vec2(.008, -.005), vec2(.014, -.075), .0022);
    } else if (cut == pleats) {
        line = .7 * bands(seam.x * .16, .0419, .0026) * step(seam.y, .0) + within(seam.y, .0016);
    } else if (cut == singlet) {
        // Along the holes for arms and neck, which lie a little higher and wider on a man.
        float arm = length(vec2(at.x - mix(.144, .176, seam.x), (seam.y + .012) * .85)) - mix(.060, .082, seam.x);
        float neck = length(vec2(at.x, (seam.y - mix(.075, .095, seam.x)) * mix(1.1, .72, front))) - mix(.064, .078, seam.x);
        other = within(min(arm, neck), .012);
    }
}

vec3 clothDetail() {
    grain = max(.7 * length(fwidth(atRest)), 1e-5);
    if (cut == 0u)
        return vec3(1.0);
    vec2 at = vec2(abs(atRest.x), seam.y);
    float front = step(0.0, atRest.z);
    float line = 0.0, other = 0.0;
    if (cut == hoodie) {
        line = front * max(max(stroke(at, vec2(0.0, .168), vec2(.060, .168), .0016), stroke(at, vec2(.060, .168), vec2(.112, .075), .0016)),
            stroke(at, vec2(.112, .075), vec2(.112, .030), .0016));
        other = front * max(stroke(at, vec2(.034, .392), vec2(.030, .318), .0034), stroke(at, vec2(.030, .318), vec2(.030, .308), .0055));
    } else if (cut > badge) {
        latestDetail(at, front, line, other);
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
        line = max(front * max(within(atRest.x, .0012) * step(-.10, seam.y),
            stroke(at, vec2(.075, -.012), vec2(.128, -.062), .0016)), within(seam.x - .034, .0014));
    } else if (cut == shoe) {
        other = step(.0, seam.y) * step(seam.y, .063) * bands(seam.y, .021, .0032) * within(seam.x, .021);
    }
    return mix(vec3(1.0 - .5 * line), trim, other);
}
