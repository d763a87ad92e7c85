/*
 * Records reactions, fights, falls and cover as clips written in text. Each string holds tracks
 * split by semicolons; a track names a joint, with or without a side, then lists keys as
 * second:value, such as arm 0:2 .14:34. Neighbours shares one Acting among iterators, one for each
 * group, which pass it their strings. An upright person at rest has arm 2, out 9 and elbow 14, and
 * many clips start or end there, so they join without a jump. Most left and right pairs share one
 * text, with some values multiplied by a side of 1 or -1.
 */
namespace People.Moves;

/// <summary>The reactions of neighbours to players who come too close, and the movements of fist fights.</summary>
sealed partial class Choreography
{
    /// <summary>
    /// Put in front of other tracks, so it must keep its closing semicolon and space. A single key
    /// holds the value for the whole clip.
    /// </summary>
    const string Fists = "fingers 0:80; ";

    IEnumerable<Clip> Neighbours()
    {
        var acting = new Acting(recorder);
        // The groups are iterators and record nothing until they are enumerated. Spreading them
        // here runs them at once and in this order, so all clips exist when the method returns.
        return [.. Stumbles(acting), .. Gestures(acting), .. Dodges(acting), .. Fistfight(acting), .. Clubbing(acting), .. Lying(acting),
            .. BehindCover(acting)];
    }

    /// <summary>A stumble after being bumped into from one side: one step, then balance again.</summary>
    static IEnumerable<Clip> Stumbles(Acting acting)
    {
        // Shared by the four stumbles, so it has only tracks that do not depend on the direction.
        // The final separator lets the next track follow directly. The last keys are at .8, the
        // length of each of these clips.
        const string arms = "arm 0:2 .14:34 .45:16 .8:2; out 0:9 .14:38 .45:24 .8:9; elbow 0:14 .16:46 .8:14; hips.y 0:0 .18:-.07 .8:0; ";
        // Pushed backwards, the hips and back go back while the head tips the other way. The right
        // foot moves only while it is lifted: foot.z changes from .06 to .22 and from .55 to .76,
        // just when foot.y is above 0. Shift the keys of one track without the other and the foot
        // slides over the ground.
        yield return acting.Record("BumpedFront", .8f, arms
            + "hips.z 0:0 .16:-.12 .45:-.08 .8:0; back.pitch 0:0 .1:-20 .35:8 .8:0; head.pitch 0:0 .1:16 .35:-4 .8:0; "
            + "right.foot.z 0:0 .06:0 .22:-.26 .55:-.26 .76:0 .8:0; right.foot.y 0:0 .06:0 .15:.08 .22:0 .55:0 .66:.05 .76:0 .8:0");
        // The push comes from behind, so the signs of hips.z, back.pitch and head.pitch are
        // reversed and the left foot steps forward, by .3. The foot has the same timing as in
        // BumpedFront.
        yield return acting.Record("BumpedBack", .8f, arms
            + "hips.z 0:0 .16:.14 .45:.08 .8:0; back.pitch 0:0 .1:24 .4:6 .8:0; head.pitch 0:0 .08:-18 .3:8 .8:0; "
            + "left.foot.z 0:0 .06:0 .22:.3 .55:.3 .76:0 .8:0; left.foot.y 0:0 .06:0 .15:.08 .22:0 .55:0 .66:.05 .76:0 .8:0");
        // Here side is the direction of the push, not the side in the name: BumpedLeft has side 1,
        // moves hips.x to .13 and catches itself with the right foot at .24. BumpedRight gives
        // -.13 and the left foot at -.24. Invariant formatting keeps the decimal point, since a
        // culture with decimal commas would write 0,13, unlike the literal keys around it.
        foreach (var (name, side, foot) in new[] { ("BumpedLeft", 1, "right"), ("BumpedRight", -1, "left") })
            yield return acting.Record(name, .8f, arms + FormattableString.Invariant(
                $"hips.x 0:0 .16:{.13f * side} .45:{.08f * side} .8:0; back.roll 0:0 .1:{-20 * side} .4:{6 * side} .8:0; ")
                + FormattableString.Invariant($"back.yaw 0:0 .12:{-16 * side} .8:0; ")
                + FormattableString.Invariant($"head.yaw 0:0 .2:{-30 * side} .6:{-24 * side} .8:0; ")
                + FormattableString.Invariant($"{foot}.foot.x 0:0 .06:0 .22:{.24f * side} .55:{.24f * side} .76:0 .8:0; ")
                + $"{foot}.foot.y 0:0 .06:0 .15:.08 .22:0 .55:0 .66:.05 .76:0 .8:0");
    }

    /// <summary>
    /// Arm tracks start and end at the rest values 2, 9 and 14, except in Give and Receive, which
    /// meet each other in a carrying pose.
    /// </summary>
    static IEnumerable<Clip> Gestures(Acting acting)
    {
        // The upper arm holds still from .35 to 1.1 while the elbow goes between about 112 and 96,
        // which makes the wave. The left arm has no track.
        yield return acting.Record("Greet", 1.5f,
            "right.arm 0:2 .35:34 1.1:34 1.5:2; right.out 0:9 .35:48 1.1:48 1.5:9; "
            + "right.elbow 0:14 .35:112 .55:96 .75:116 .95:96 1.1:112 1.5:14; "
            + "right.twist 0:0 .35:-60 1.1:-60 1.5:0; head.pitch 0:0 .3:-5 .55:10 .8:-3 1.5:0; back.roll 0:0 .4:4 1.1:4 1.5:0");
        // Arm, out and elbow name no side and so describe both arms. The hips go back by .05 while
        // the back bends forward by 20, which keeps the weight over the feet.
        yield return acting.Record("Apologise", 1.6f,
            "arm 0:2 .3:46 1.2:46 1.6:2; out 0:9 .3:14 1.6:9; elbow 0:14 .3:88 .6:80 .9:90 1.2:84 1.6:14; fingers 0:10; "
            + "back.pitch 0:0 .35:20 .9:16 1.6:0; head.pitch 0:0 .35:14 .9:6 1.6:0; hips.z 0:0 .4:-.05 1.6:0");
        // The swings of the head shrink from 26 to 24 to 18 before it comes to rest, while both
        // arms open a little.
        yield return acting.Record("ShakeHead", 1.4f,
            "head.yaw 0:0 .2:26 .45:-26 .7:24 .95:-18 1.4:0; head.pitch 0:0 .2:8 1.1:8 1.4:0; arm 0:2 .5:12 1.4:2; "
            + "out 0:9 .4:22 .9:22 1.4:9; "
            + "elbow 0:14 .4:44 .9:44 1.4:14");
        // One finger is raised at the other person, and the left hand is on the hip.
        yield return acting.Record("Scold", 2,
            "right.arm 0:2 .25:58 1.7:58 2:2; right.elbow 0:14 .25:78 .45:52 .65:80 .85:52 1.05:80 1.25:52 1.5:78 2:14; "
            + "right.out 0:9 .25:6 2:9; "
            + "right.twist 0:0 .25:24 1.7:24 2:0; left.arm 0:2 .3:-22 1.7:-22 2:2; left.out 0:9 .3:48 1.7:48 2:9; "
            + "left.elbow 0:14 .3:96 1.7:96 2:14; "
            + "left.twist 0:0 .3:70 1.7:70 2:0; back.pitch 0:0 .25:12 .65:15 1.05:11 1.5:14 2:0; "
            + "head.pitch 0:0 .25:-6 .45:8 .65:-6 .85:8 1.05:-6 1.25:8 2:0; "
            + "hips.z 0:0 .3:.07 1.7:.07 2:0; head.roll 0:0 .6:6 1.2:-6 2:0");
        // Head and back turn at the same key times, 62 and 22, so the look to each side is shared
        // between neck and trunk. Move the keys in both tracks together.
        yield return acting.Record("LookRound", 2.2f,
            "head.yaw 0:0 .5:62 1:62 1.5:-62 1.9:-58 2.2:0; back.yaw 0:0 .5:22 1:22 1.5:-22 1.9:-20 2.2:0; "
                + "back.pitch 0:0 .4:5 1.8:5 2.2:0");
        // The arms wave between about 150 and 126, and the hips sink to -.06 at .6 and 1.2, just
        // when the arms are low, so the whole body bobs with the wave.
        yield return acting.Record("CallHelp", 1.8f,
            "arm 0:2 .3:150 .6:126 .9:154 1.2:126 1.5:150 1.8:2; out 0:9 .3:34 .6:54 .9:30 1.2:54 1.5:34 1.8:9; "
            + "elbow 0:14 .3:26 .6:56 .9:22 1.2:56 1.5:26 1.8:14; "
            + "head.pitch 0:0 .3:-16 1.5:-14 1.8:0; hips.y 0:0 .3:.01 .6:-.06 .9:.01 1.2:-.06 1.5:0 1.8:0");
        // The cower is reached within about .14 s and held to around 1 s before the slow recovery.
        // The arms at 112 with elbows at 134 bring the hands up to the bent head.
        yield return acting.Record("Fright", 1.5f,
            "hips.y 0:0 .12:-.2 .9:-.24 1.5:0; hips.z 0:0 .12:-.1 1.5:0; hips.pitch 0:0 .12:16 1:18 1.5:0; "
            + "back.pitch 0:0 .1:30 1:32 1.5:0; head.pitch 0:0 .12:20 1:16 1.5:0; "
            + "head.yaw 0:0 .5:-12 .8:14 1.5:0; arm 0:2 .14:112 1:118 1.5:2; elbow 0:14 .14:134 1:138 1.5:14; out 0:9 .14:14 1.5:9; "
            + "twist 0:0 .14:30 1:30 1.5:0");
        // Starts with the right arm at -4, elbow 95 and out 6, which is where Receive ends, and
        // finishes at rest. Change these first keys only together with the last keys of Receive.
        yield return acting.Record("Give", .9f,
            "right.arm 0:-4 .3:66 .6:66 .9:2; right.elbow 0:95 .3:18 .6:18 .9:14; right.out 0:6 .3:0 .9:9; "
                + "back.pitch 0:0 .3:10 .6:10 .9:0; hips.z 0:0 .3:.05 .9:0");
        // The hand reaches out by .35, the fingers close to 52 by .5, and the arm then draws in.
        // It ends holding on, with arm -4, elbow 95, out 6 and fingers 52, instead of returning to
        // rest.
        yield return acting.Record("Receive", 1.3f,
            "right.arm 0:2 .35:64 .6:62 1:-4 1.3:-4; right.elbow 0:14 .35:22 .6:28 1:95 1.3:95; right.out 0:9 .35:2 1:6 1.3:6; "
            + "right.fingers 0:14 .5:52 1.3:52; "
            + "back.pitch 0:0 .35:9 .7:2 1.3:0; head.pitch 0:0 .4:12 .8:12 1.05:-4 1.3:0");
        // Elbow and out change at the same times in opposite ways: at .45 the elbow opens to 48 as
        // out widens to 26, and at .65 they are 64 and 10. The hands thus cross and part twice
        // while the head shakes.
        yield return acting.Record("Refuse", 1.5f,
            "arm 0:2 .25:56 1.1:52 1.5:2; elbow 0:14 .25:62 .45:48 .65:64 .85:48 1.1:60 1.5:14; "
            + "out 0:9 .25:12 .45:26 .65:10 .85:26 1.1:12 1.5:9; "
            + "fingers 0:4; head.yaw 0:0 .25:24 .5:-24 .75:22 1:-14 1.5:0; back.pitch 0:0 .25:-8 1.1:-6 1.5:0");
    }

    /// <summary>Evasive movements. The game moves the body along the ground meanwhile.</summary>
    static IEnumerable<Clip> Dodges(Acting acting)
    {
        // Feet are placed relative to a body that the game carries backwards. From .25 to .4 the
        // right foot is down while its z rises towards .16, which looks like a planted foot being
        // left in front. The left foot does the same later, so the keys of y and z belong
        // together.
        yield return acting.Record("StepBack", .9f,
            "back.pitch 0:0 .15:-10 .5:-6 .9:0; arm 0:2 .2:36 .6:30 .9:2; elbow 0:14 .2:70 .6:60 .9:14; out 0:9 .2:26 .9:9; "
            + "hips.y 0:0 .2:-.06 .9:0; "
            + "right.foot.z 0:0 .2:-.22 .4:.16 .6:-.18 .9:0; right.foot.y 0:0 .12:.09 .25:0 .45:0 .55:.07 .7:0 .9:0; "
            + "left.foot.z 0:0 .2:.18 .45:-.22 .7:.1 .9:0; left.foot.y 0:0 .22:0 .35:.09 .5:0 .65:.05 .8:0 .9:0");
        // Both feet share one track. The body crouches to -.18 at .1, the feet are off the ground
        // between .12 and .4, and the hips sink again to -.2 at .42 to take the landing.
        yield return acting.Record("JumpBack", .8f,
            "hips.y 0:0 .1:-.18 .26:.1 .42:-.2 .8:0; back.pitch 0:0 .1:22 .26:4 .45:24 .8:0; arm 0:2 .1:-30 .28:84 .5:40 .8:2; "
            + "elbow 0:14 .28:44 .8:14; out 0:9 .28:40 .8:9; "
            + "foot.y 0:0 .12:0 .26:.18 .4:0 .8:0; foot.z 0:0 .12:.06 .26:.16 .4:.1 .8:0");
        // A flat leap forwards that ends on both hands, lying on the face.
        yield return acting.Record("Dive", .9f,
            "hips.y 0:0 .1:-.2 .3:.02 .5:-.5 .62:-.84 .9:-.84; hips.pitch 0:0 .1:24 .3:72 .55:92 .9:88; "
            + "back.pitch 0:0 .1:20 .3:-6 .6:-12 .9:-4; head.follows 0:.4; "
            + "arm 0:2 .1:-30 .3:150 .6:146 .9:140; elbow 0:14 .3:20 .6:58 .9:80; out 0:9 .3:16 .9:16; "
            + "thigh 0:0 .1:18 .3:-10 .6:2 .9:-2; knee 0:0 .1:34 .3:24 .6:10 .9:6; foot.pitch 0:0 .3:50 .9:80", liesOnGround: false);
        // A leap to one side. The head looks at the car until the feet leave the ground, and the body lands on that shoulder.
        foreach (var (name, side) in new[] { ("DiveLeft", -1), ("DiveRight", 1) })
            yield return acting.Record(name, .9f,
                FormattableString.Invariant($"hips.yaw 0:{-30 * side} .12:{-36 * side} .34:{-14 * side} .55:0 .9:0; ")
                + FormattableString.Invariant($"hips.roll 0:0 .12:{-14 * side} .32:{-38 * side} .6:{-16 * side} .9:0; ")
                + "hips.y 0:0 .1:-.24 .3:-.1 .5:-.56 .62:-.84 .9:-.84; hips.pitch 0:0 .1:10 .3:62 .55:90 .9:88; "
                + "back.pitch 0:0 .1:24 .3:-4 .6:-10 .9:-4; head.follows 0:.4; "
                + "arm 0:2 .1:20 .3:128 .6:142 .9:140; elbow 0:14 .3:40 .6:64 .9:80; out 0:9 .2:44 .5:20 .9:16; "
                + "thigh 0:0 .1:22 .3:-6 .6:6 .9:-2; knee 0:0 .1:44 .3:40 .6:16 .9:6; foot.pitch 0:0 .3:50 .9:80");
        // A turn towards danger from behind: head and shoulders turn first, then the person retreats with raised arms.
        foreach (var (name, side) in new[] { ("WhirlLeft", -1), ("WhirlRight", 1) })
            yield return acting.Record(name, .9f, FormattableString.Invariant($"back.yaw 0:0 .1:{-46 * side} .4:{-14 * side} .9:0; ")
                + FormattableString.Invariant($"head.yaw 0:0 .08:{-60 * side} .4:{-10 * side} .9:0; ")
                + "back.pitch 0:0 .15:12 .45:-12 .9:0; hips.y 0:0 .16:-.12 .5:-.06 .9:0; arm 0:2 .18:66 .5:58 .9:2; "
                + "elbow 0:14 .18:96 .5:80 .9:14; out 0:9 .18:34 .5:26 .9:9; "
                + "right.foot.z 0:0 .2:.16 .45:-.22 .7:0 .9:0; right.foot.y 0:0 .12:.1 .24:0 .34:.08 .46:0 .9:0; "
                + "left.foot.z 0:0 .2:-.16 .6:-.12 .82:0 .9:0; left.foot.y 0:0 .06:.08 .2:0 .6:0 .7:.06 .82:0 .9:0");
        // A fall sideways out of a door onto one hand, and up again.
        yield return acting.Record("PushedOut", 1.5f,
            "hips.x 0:.4 .2:.1 .45:0 1.5:0; hips.y 0:-.36 .2:-.5 .42:-.62 .75:-.56 1.15:-.2 1.5:0; "
            + "hips.roll 0:-12 .2:-46 .42:-58 .75:-30 1.15:-6 1.5:0; hips.pitch 0:0 .42:22 .8:36 1.2:14 1.5:0; "
            + "back.roll 0:-10 .3:-18 .8:0 1.5:0; back.pitch 0:14 .4:26 .9:28 1.5:0; head.roll 0:0 .3:24 .9:0 1.5:0; "
            + "left.arm 0:30 .25:40 .45:20 .8:26 1.5:2; left.out 0:40 .25:86 .45:70 .8:40 1.5:9; "
            + "left.elbow 0:40 .25:20 .45:12 .8:26 1.5:14; "
            + "right.arm 0:50 .3:84 .8:36 1.5:2; right.out 0:20 .3:46 .8:24 1.5:9; right.elbow 0:60 .3:40 1.5:14");
        // The hips drop and the back bends to 38 within .06 s, while the head tips back by 20 to
        // keep looking ahead. The right foot goes back to -.42 for the push and then swings
        // forward to .2.
        yield return acting.Record("Dash", .55f,
            "hips.y 0:0 .06:-.2 .3:-.16 .55:0; back.pitch 0:0 .06:38 .3:22 .55:0; head.pitch 0:0 .06:-20 .55:0; "
            + "arm 0:2 .08:-52 .3:-40 .55:2; elbow 0:14 .08:30 .55:14; "
            + "right.foot.z 0:0 .08:-.42 .3:.2 .55:0; right.foot.y 0:0 .16:.12 .3:0 .55:0; left.foot.z 0:0 .08:.3 .3:-.14 .55:0");
        // A jump over a car with the knees drawn up.
        yield return acting.Record("LeapOver", 1.3f,
            "hips.y 0:0 .13:-.22 .28:.04 .6:.02 1:0 1.1:-.3 1.3:0; back.pitch 0:0 .1:30 .3:4 .6:34 .9:16 1.1:30 1.3:0; "
            + "head.pitch 0:0 .3:-10 .6:14 1.3:0; "
            + "arm 0:2 .1:-46 .28:150 .6:74 .9:60 1.1:30 1.3:2; out 0:9 .3:24 .6:62 .95:56 1.3:9; elbow 0:14 .3:16 .6:30 1.3:14; "
            + "foot.y 0:0 .16:0 .3:.02 .55:.46 .8:.42 1:.02 1.3:0; foot.z 0:0 .16:0 .3:-.1 .55:.16 .85:.14 1.02:0 1.3:0; "
            + "foot.pitch 0:0 .14:0 .24:40 .5:20 1:0");
        // Both hands against the bonnet of a car, without stepping back.
        yield return acting.Record("HaltCar", 2.2f,
            "arm 0:2 .2:84 1.9:84 2.2:2; elbow 0:14 .2:6 .7:22 .95:6 1.9:8 2.2:14; out 0:9 .2:8 1.9:8 2.2:9; fingers 0:0; "
            + "back.pitch 0:0 .2:18 .7:6 .95:18 1.9:16 2.2:0; "
            + "hips.y 0:0 .2:-.14 1.9:-.14 2.2:0; hips.z 0:0 .2:.06 .7:-.06 .95:.06 1.9:.05 2.2:0; head.pitch 0:0 .2:-12 1.9:-10 2.2:0; "
            + "right.foot.z 0:0 .2:-.36 1.95:-.36 2.2:0; left.foot.z 0:0 .2:.18 1.95:.18 2.2:0; "
            + "foot.y 0:0 .1:.05 .2:0 1.95:0 2.07:.05 2.2:0");
    }

    /// <summary>Blows with the left, with the right, and a swing from far behind, with the fists up in between.</summary>
    static IEnumerable<Clip> Fistfight(Acting acting)
    {
        // The stance of the blows: hips slightly low, right foot behind, left foot ahead. The
        // single keys keep the feet there to the end, even where the arms go to rest. BlowSwing
        // and SlowSwing name hips.y again after this text, so it must stay in front of their own
        // tracks.
        const string guard = "hips.y 0:-.05; right.foot.z 0:-.16; left.foot.z 0:.14; ";
        // A loop, so each moving track ends on its first value: hips.y at -.05, arm at 46, elbow
        // at 118. The head turns by -20 against hips 16 and back 8, which keeps the face towards
        // the opponent. SlowSwing starts and ends on the same arm, elbow, back.yaw and head.yaw
        // values.
        yield return acting.Record("Guard", .9f, Fists
            + "hips.y 0:-.05 .22:-.075 .45:-.05 .68:-.075 .9:-.05; hips.yaw 0:16; back.pitch 0:10 .45:12 .9:10; "
            + "back.yaw 0:8; head.yaw 0:-20; "
            + "arm 0:46 .22:50 .45:46 .68:50 .9:46; elbow 0:118 .45:114 .9:118; out 0:2; twist 0:16; right.foot.z 0:-.16; "
            + "left.foot.z 0:.14", isLooping: true);
        // The elbow folds from 112 to 124 at .05 to draw back, is almost straight at 4 by .13, and
        // stays out until .18. Hips and back turn into the blow at the same moment, and the head
        // turns the other way by 34 so the eyes stay in front. The right arm keeps its guard until
        // .32.
        yield return acting.Record("BlowLeft", .5f, Fists + guard
            + "left.arm 0:42 .05:40 .13:88 .18:88 .32:46 .5:2; left.elbow 0:112 .05:124 .13:4 .18:6 .32:112 .5:14; "
            + "left.out 0:2 .13:36 .18:34 .32:2 .5:9; "
            + "right.arm 0:46 .32:46 .5:2; right.elbow 0:118 .32:118 .5:14; right.twist 0:16 .32:16 .5:0; "
            + "back.yaw 0:0 .05:-10 .13:30 .2:26 .34:4 .5:0; hips.yaw 0:0 .13:14 .34:4 .5:0; back.pitch 0:4 .13:12 .34:6 .5:0; "
            + "hips.z 0:0 .13:.12 .34:.04 .5:0; head.yaw 0:0 .13:-34 .34:-6 .5:0");
        // Built like BlowLeft with the turns reversed, but not an exact mirror: the back turns by
        // 36 instead of 30 and the hips reach .14 instead of .12. The text is therefore separate,
        // and a change of timing has to be made in both.
        yield return acting.Record("BlowRight", .5f, Fists + guard
            + "right.arm 0:42 .05:38 .13:88 .18:88 .32:46 .5:2; right.elbow 0:112 .05:126 .13:4 .18:6 .32:112 .5:14; "
            + "right.out 0:2 .13:46 .18:42 .32:2 .5:9; "
            + "left.arm 0:46 .32:46 .5:2; left.elbow 0:118 .32:118 .5:14; left.twist 0:16 .32:16 .5:0; "
            + "back.yaw 0:0 .05:12 .13:-36 .2:-32 .34:-4 .5:0; hips.yaw 0:0 .13:-18 .34:-4 .5:0; back.pitch 0:4 .13:14 .34:6 .5:0; "
            + "hips.z 0:0 .13:.14 .34:.04 .5:0; head.yaw 0:0 .13:42 .34:6 .5:0");
        // The back winds up to 40 at .14, with the arm behind at -20 and the hips drawn back, then
        // whips round to -52 at .34. The hips lead the weight forward to .2 at .28. The head turns
        // against the back throughout.
        yield return acting.Record("BlowSwing", .7f, Fists + guard
            + "right.arm 0:40 .14:-20 .24:84 .32:92 .5:50 .7:2; right.elbow 0:110 .14:84 .24:50 .32:64 .5:90 .7:14; "
            + "right.out 0:6 .14:62 .22:78 .32:36 .5:4 .7:9; "
            + "left.arm 0:46 .5:46 .7:2; left.elbow 0:118 .5:118 .7:14; left.twist 0:16 .5:16 .7:0; hips.y 0:-.05 .14:-.12 .28:-.04 .7:0; "
            + "back.yaw 0:0 .14:40 .26:-44 .34:-52 .5:-20 .7:0; hips.yaw 0:0 .14:16 .26:-28 .34:-32 .5:-12 .7:0; "
            + "back.pitch 0:4 .26:16 .5:10 .7:0; "
            + "hips.z 0:0 .14:-.06 .28:.2 .5:.08 .7:0; head.yaw 0:0 .14:-46 .28:50 .5:24 .7:0");
        // Uses neither Fists nor guard, because the hands are open and the clip starts from an
        // ordinary stance. Both elbows straighten to 6 at .18, the moment the left foot lands .26
        // ahead, so the step carries the shove. The foot is back in place by .55.
        yield return acting.Record("Push", .6f,
            "fingers 0:0; arm 0:20 .08:40 .18:82 .28:82 .6:2; elbow 0:90 .08:116 .18:6 .28:10 .6:14; out 0:9 .18:4 .6:9; "
            + "back.pitch 0:0 .08:-4 .18:22 .3:18 .6:0; "
            + "hips.z 0:0 .18:.16 .3:.12 .6:0; left.foot.z 0:0 .06:0 .18:.26 .35:.26 .55:0 .6:0; "
            + "left.foot.y 0:0 .1:.07 .18:0 .35:0 .45:.05 .55:0 .6:0");
        // This blow can be seen coming for half a second.
        yield return acting.Record("SlowSwing", 1.1f, Fists + guard
            + "right.arm 0:46 .3:-34 .5:-40 .58:60 .66:92 .85:46 1.1:46; right.elbow 0:118 .3:96 .5:100 .58:40 .66:60 .85:110 1.1:118; "
            + "right.out 0:2 .3:60 .5:66 .6:62 .68:20 .85:0 1.1:2; "
            + "left.arm 0:46; left.elbow 0:118; left.twist 0:16; hips.y 0:-.05 .4:-.14 .62:-.04 1.1:-.05; "
            + "back.yaw 0:8 .3:40 .5:48 .6:-40 .68:-52 .9:-8 1.1:8; "
            + "back.pitch 0:10 .5:2 .62:18 1.1:10; hips.z 0:0 .5:-.1 .62:.2 .9:.08 1.1:0; head.yaw 0:-20 .4:-50 .62:44 .9:0 1.1:-20");
    }

    /// <summary>Blows with a bat in the right hand: down from over the shoulder, back from the other side, and a full swing.</summary>
    static IEnumerable<Clip> Clubbing(Acting acting)
    {
        // Sets the feet and the free left arm for all three blows. left.fingers comes after the
        // fingers of Fists and loosens that hand to 60. The left arm is at rest by .55, the length
        // of the two short blows; in the longer ClubRound it simply stays there.
        const string stance = "hips.y 0:-.05; right.foot.z 0:-.16; left.foot.z 0:.16; left.fingers 0:60; left.arm 0:30 .4:30 .55:2; "
            + "left.elbow 0:70 .4:70 .55:14; ";
        // The arm is over the shoulder at 158 by .08 and down at 48 by .22, while the elbow
        // straightens from 104 to 8. The back tips from -8 to 22 over the same stretch, adding its
        // weight to the blow.
        yield return acting.Record("ClubDown", .55f, Fists + stance
            + "right.arm 0:70 .08:158 .17:66 .22:48 .38:40 .55:2; right.elbow 0:90 .08:104 .17:10 .22:8 .38:40 .55:14; "
            + "right.out 0:9 .08:26 .17:4 .38:4 .55:9; "
            + "back.yaw 0:0 .08:20 .17:-22 .24:-30 .4:-8 .55:0; back.pitch 0:2 .08:-8 .17:18 .24:22 .4:8 .55:0; "
            + "hips.z 0:0 .17:.12 .4:.04 .55:0; head.yaw 0:0 .08:-18 .17:20 .24:26 .55:0");
        // The back turns from -44 to 28, against the direction of ClubDown, which goes from 20 to
        // -30. The bat arm starts across the body, with twist 40 and back.yaw -10, not at rest.
        yield return acting.Record("ClubBack", .55f, Fists + stance
            + "right.arm 0:50 .08:84 .17:84 .24:78 .4:40 .55:2; right.elbow 0:60 .08:112 .17:16 .24:8 .4:40 .55:14; "
            + "right.twist 0:40 .08:88 .17:60 .24:20 .4:0; "
            + "right.out 0:4 .08:0 .17:14 .24:58 .4:20 .55:9; back.yaw 0:-10 .08:-44 .17:-8 .24:28 .4:12 .55:0; "
            + "back.pitch 0:6 .17:12 .4:6 .55:0; "
            + "hips.z 0:0 .17:.12 .4:.04 .55:0; head.yaw 0:8 .08:40 .17:8 .24:-24 .55:0");
        // The arm is held wide at 92 and the back wound up to 48 at .14; then both sweep across
        // until the back reaches -58 at .34. The hips turn the same way with smaller angles, and
        // the weight moves from -.06 to .2.
        yield return acting.Record("ClubRound", .75f, Fists + stance
            + "right.arm 0:50 .14:60 .24:84 .32:88 .5:60 .75:2; right.elbow 0:60 .14:70 .24:12 .32:24 .5:70 .75:14; "
            + "right.out 0:10 .14:92 .22:80 .32:14 .5:4 .75:9; "
            + "hips.y 0:-.05 .14:-.12 .28:-.05 .75:0; back.yaw 0:0 .14:48 .26:-40 .34:-58 .52:-22 .75:0; "
            + "hips.yaw 0:0 .14:18 .26:-26 .34:-34 .52:-12 .75:0; "
            + "back.pitch 0:4 .26:14 .52:8 .75:0; hips.z 0:0 .14:-.06 .28:.2 .52:.08 .75:0; head.yaw 0:0 .14:-52 .28:48 .52:26 .75:0");
    }

    /// <summary>
    /// Clips with liesOnGround true have no hips.y track, whereas Tremble, which crouches, sets its
    /// own height. hips.pitch near -88 is lying on the back, and 91, the end of StruckDown, is on
    /// the face. FinishedOff starts with the hips, legs, arm and elbow of LieDazed, so it can
    /// follow that loop.
    /// </summary>
    static IEnumerable<Clip> Lying(Acting acting)
    {
        // Dazed: the head rolls, and a hand goes to it and falls back.
        yield return acting.Record("LieDazed", 4,
            "hips.z 0:-.42; hips.pitch 0:-88; back.pitch 0:0 1:3 2:0 3:4 4:0; "
            + "head.yaw 0:22 .8:-20 1.7:24 2.6:-16 3.4:10 4:22; head.follows 0:.7; "
            + "right.arm 0:8 1.2:8 1.7:96 2.6:98 3.2:8 4:8; right.elbow 0:26 1.2:26 1.7:128 2.6:124 3.2:26 4:26; "
            + "right.out 0:38 1.7:16 2.6:16 3.2:38 4:38; "
            + "left.arm 0:8; left.elbow 0:26; left.out 0:58; right.thigh 0:6; right.knee 0:12; left.thigh 0:30 2:34 4:30; "
            + "left.knee 0:56 2:62 4:56; thigh.out 0:8; foot.pitch 0:30",
            isLooping: true, liesOnGround: true);
        // Half sitting on the ground, to shoot over the bent knees. The game places the arms.
        yield return acting.Record("AimLying", 2,
            "hips.z 0:-.42; hips.pitch 0:-62; back.pitch 0:48 1:50 2:48; head.pitch 0:10; arm 0:60; elbow 0:40; out 0:20; "
            + "thigh 0:68; knee 0:80; thigh.out 0:10; foot.pitch 0:12",
            isLooping: true, liesOnGround: true);
        // A last jerk on the ground; then the head falls to one side.
        yield return acting.Record("FinishedOff", 1.1f,
            "hips.z 0:-.42; hips.pitch 0:-88; back.pitch 0:0 .08:26 .3:-4 .45:0 1.1:0; head.follows 0:.7; "
            + "head.pitch 0:0 .08:30 .3:-8 1.1:-4; head.yaw 0:10 .3:10 .7:52 1.1:56; arm 0:8 .09:44 .35:10 1.1:8; "
            + "elbow 0:26 .09:74 .35:22 1.1:20; out 0:48 .3:58 1.1:62; "
            + "right.thigh 0:6 .09:34 .4:4 1.1:3; right.knee 0:12 .09:58 .4:8 1.1:6; left.thigh 0:30 .09:50 .6:24 1.1:18; "
            + "left.knee 0:56 .09:84 .6:48 1.1:40; thigh.out 0:8 .6:14 1.1:16; foot.pitch 0:30",
            liesOnGround: true);
        // Struck from behind: the back arches, the knees give way, and the person falls on the face.
        yield return acting.Record("StruckDown", 1.4f,
            "hips.z 0:0 .4:.12 .9:.3 1.4:.32; hips.pitch 0:0 .1:4 .4:2 .65:26 .9:92 1.02:86 1.15:91 1.4:91; "
            + "back.pitch 0:0 .1:-26 .4:6 .65:24 .9:0 1.4:0; head.pitch 0:0 .08:-34 .35:18 .65:10 .95:-6 1.4:0; "
            + "head.follows 0:.12 .6:.5 .95:.95; head.yaw 0:0 .7:10 .95:46 1.4:52; arm 0:2 .12:-34 .4:4 .7:50 .95:126 1.4:122; "
            + "elbow 0:14 .12:34 .4:20 .95:62 1.4:66; out 0:9 .12:44 .4:20 .95:30 1.4:34; thigh 0:0 .12:14 .42:-4 .7:-4 .95:0 1.4:-2; "
            + "knee 0:0 .12:30 .42:98 .7:92 .95:26 1.15:5 1.4:4; "
            + "right.knee 0:0 .12:30 .42:98 .7:94 .95:48 1.15:16 1.4:12; thigh.out 0:4 1.4:12; foot.pitch 0:0 .4:52 1.4:70",
            liesOnGround: true);
        // The shiver comes from tiny changes every .06 or .07 s: hips.y moves by about .005 and
        // the back by one degree. The first and last keys are equal, so the loop closes without a
        // jolt.
        yield return acting.Record("Tremble", .5f,
            "hips.y 0:-.3 .06:-.305 .12:-.3 .19:-.306 .25:-.3 .31:-.305 .37:-.3 .44:-.306 .5:-.3; hips.pitch 0:24; "
            + "back.pitch 0:34 .06:35 .12:33 .19:35 .25:34 .31:35 .37:33 .44:35 .5:34; "
            + "head.pitch 0:24; head.yaw 0:-2 .12:2 .25:-2 .37:2 .5:-2; arm 0:122 .06:120 .12:123 .25:122 .31:120 .37:123 .5:122; "
            + "elbow 0:136; out 0:14; twist 0:32", isLooping: true);
    }

    /// <summary>Taking cover, facing a low wall or with the back to a high one.</summary>
    static IEnumerable<Clip> BehindCover(Acting acting)
    {
        // Side is -1 for left and 1 for right. The two Hide clips end on the values with which the
        // matching Cover loops begin, such as hips.y -.4, arm 52 and elbow 84 for the low wall, so
        // a change to one end needs the same change in the other. HideLow and BlindLow do not use
        // side.
        foreach (var (name, side) in new[] { ("Left", -1), ("Right", 1) })
        {
            // The last step before the wall, with a hand on it.
            yield return acting.Record("HideLow" + name, .5f,
                "hips.y 0:-.04 .2:-.5 .34:-.46 .5:-.4; hips.z 0:-.12 .2:.05 .5:0; hips.pitch 0:8 .2:34 .5:26; back.pitch 0:8 .2:34 .5:24; "
                + "head.pitch 0:0 .2:20 .5:10; "
                + "arm 0:20 .18:76 .5:52; elbow 0:40 .18:50 .5:84; out 0:20 .18:22 .5:10; right.foot.z 0:-.34 .2:-.12 .5:-.12; "
                + "left.foot.z 0:.3 .2:.12 .5:.12");
            // The person arrives turned away by 110 and is square to the wall at .32; for Right
            // that is -110, -40, then 0. The last keys, among them hips.y -.06, arm -14, out 28
            // and head.yaw 30 times side, are the first values of CoverHigh.
            yield return acting.Record("HideHigh" + name, .5f, FormattableString.Invariant(
                $"hips.yaw 0:{-110 * side} .2:{-40 * side} .32:0 .5:0; hips.y 0:-.05 .2:-.14 .5:-.06; hips.z 0:.18 .26:-.1 .5:-.06; ")
                + FormattableString.Invariant($"back.pitch 0:10 .26:-10 .5:-4; head.yaw 0:0 .25:{50 * side} .5:{30 * side}; ")
                + "arm 0:20 .22:-30 .5:-14; out 0:20 .22:44 .5:28; elbow 0:50 .22:16 .5:30; fingers 0:0; foot.y 0:0 .08:.06 .2:0 .5:0");
            // Shooting without looking: only the hand with the gun leaves the cover.
            yield return acting.Record("BlindLow" + name, 1.2f,
                "hips.y 0:-.3 .6:-.31 1.2:-.3; hips.pitch 0:18; back.pitch 0:16; head.pitch 0:52; right.foot.z 0:-.12; left.foot.z 0:.12; "
                + "right.arm 0:142 .3:139 .6:142 .9:139 1.2:142; right.elbow 0:4; right.out 0:12; right.fingers 0:60; left.arm 0:84; "
                + "left.elbow 0:118; left.out 0:12", isLooping: true);
            // The gun is in the right hand on both sides, so the left clip is no mirror: to the
            // right the arm goes straight out with out 88, to the left it is raised to 86 and
            // crosses the body with out -46. The parentheses are needed, because without them the
            // shared tracks would be joined to the left text only.
            yield return acting.Record("BlindHigh" + name, 1.2f, (side > 0
                ? "hips.yaw 0:34; back.yaw 0:56; head.yaw 0:-60; right.arm 0:6 .3:9 .6:6 .9:9 1.2:6; right.out 0:88; "
                : "hips.yaw 0:-40; back.yaw 0:-62; head.yaw 0:64; right.arm 0:86 .3:89 .6:86 .9:89 1.2:86; right.out 0:-46; ")
                + "hips.y 0:-.08; hips.z 0:-.06; right.elbow 0:6; right.fingers 0:60; left.arm 0:10; left.out 0:20; left.elbow 0:40",
                isLooping: true);
            // Between 1.7 and 2.4 the back straightens from 24 to 8 and the head lifts, to peer
            // over the wall. For Right the head goes to 24 and then -14, for Left to -24 and then
            // 14. Before and after that the posture is still, and it ends as it began so that it
            // can loop.
            yield return acting.Record("CoverLow" + name, 3.6f, FormattableString.Invariant(
                $"hips.y 0:-.4 1.8:-.41 3.6:-.4; hips.pitch 0:26; back.pitch 0:24 1.2:24 1.7:8 2.4:8 2.9:24 3.6:24; ")
                + FormattableString.Invariant($"head.pitch 0:10 1.7:-14 2.4:-14 3:10 3.6:10; ")
                + FormattableString.Invariant($"head.yaw 0:0 1.8:{24 * side} 2.3:{-14 * side} 3:0 3.6:0; ")
                + "arm 0:52; elbow 0:84; out 0:10; right.foot.z 0:-.12; left.foot.z 0:.12; foot.x 0:0", isLooping: true);
            // The head rests turned by 30 towards the open side and goes to 70 between 1.8 and
            // 2.5, helped by 16 from the back. For Left these are -30, -70 and -16. Every moving
            // track returns to its first value by 2.9, well before the loop restarts at 3.6.
            yield return acting.Record("CoverHigh" + name, 3.6f, FormattableString.Invariant(
                $"hips.y 0:-.06; hips.z 0:-.06; back.pitch 0:-4; back.yaw 0:0 1.4:0 1.8:{16 * side} 2.5:{16 * side} 2.9:0 3.6:0; ")
                + FormattableString.Invariant(
                    $"head.yaw 0:{30 * side} 1.4:{30 * side} 1.8:{70 * side} 2.5:{70 * side} 2.9:{30 * side} 3.6:{30 * side}; ")
                + "arm 0:-14; out 0:28; elbow 0:30; fingers 0:0", isLooping: true);
        }
    }
}
