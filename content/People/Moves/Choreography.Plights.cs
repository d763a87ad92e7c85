/*
 * Builds the clips of people who are shoved, stagger, fly or crawl. Blows gives most of them to an
 * Acting as text, in which a part of the body has a list of time:value keys, and takes one from
 * Fly, which works out its posture in code. Blows is an iterator, so a clip is recorded only when
 * the caller reaches it; All does so by spreading the sequence into its list.
 */
namespace People.Moves;

/// <summary>The movements of people who are pushed, hit or thrown.</summary>
sealed partial class Choreography
{
    /// <summary>Returns the reactions to blows and pushes.</summary>
    IEnumerable<Clip> Blows()
    {
        var acting = new Acting(recorder);
        // The y keys of the right foot lie inside its moves along z: it is .09 up at .19 on the
        // way to -.3, and .05 up at .7 on the way back. If only one track is shifted, the foot
        // slides.
        yield return acting.Record("ShovedFront", .9f,
            "hips.z 0:0 .14:-.16 .4:-.1 .9:0; hips.pitch 0:0 .14:-12 .45:6 .9:0; back.pitch 0:0 .1:26 .3:-8 .9:0; "
            + "head.pitch 0:0 .12:16 .35:-6 .9:0; arm 0:2 .16:58 .45:20 .9:2; out 0:9 .16:34 .5:26 .9:9; elbow 0:14 .16:30 .9:14; "
            + "right.foot.z 0:0 .1:0 .28:-.3 .55:-.3 .85:0 .9:0; right.foot.y 0:0 .1:0 .19:.09 .28:0 .55:0 .7:.05 .85:0 .9:0");
        yield return acting.Record("ShovedBack", .9f,
            "hips.z 0:0 .14:.16 .4:.1 .9:0; hips.pitch 0:0 .14:20 .45:4 .9:0; back.pitch 0:0 .1:-20 .3:18 .9:0; "
            + "head.pitch 0:0 .12:-18 .35:8 .9:0; arm 0:2 .14:-34 .4:36 .9:2; out 0:9 .16:38 .5:22 .9:9; elbow 0:14 .2:34 .9:14; "
            + "right.foot.z 0:0 .1:0 .28:.34 .55:.34 .85:0 .9:0; right.foot.y 0:0 .1:0 .19:.09 .28:0 .55:0 .7:.05 .85:0 .9:0");
        yield return acting.Record("Stagger1", .6f, Stagger(1, 10, 18));
        yield return acting.Record("Stagger2", .6f, Stagger(-1, 10, 18));
        yield return acting.Record("Stagger3", .75f, Stagger(.3f, -22, 6));
        yield return acting.Record("HoldUp", 1.6f,
            "arm 0:158 .8:161 1.6:158; out 0:4; elbow 0:26 .8:22 1.6:26; fingers 0:36", isLooping: true);
        yield return Fly();
        // Right arm and left thigh move together, as do left arm and right thigh. Every moving
        // track has the same value at 0 and 1.6, so the loop closes without a jump.
        yield return acting.Record("Crawl", 1.6f,
            "hips.pitch 0:84; back.pitch 0:-14; head.follows 0:.45; hips.yaw 0:6 .8:-6 1.6:6; hips.roll 0:0; "
            + "right.arm 0:160 .8:104 1.6:160; left.arm 0:104 .8:160 1.6:104; right.elbow 0:40 .8:96 1.6:40; "
            + "left.elbow 0:96 .8:40 1.6:96; out 0:24; "
            + "right.thigh 0:-4 .8:46 1.6:-4; left.thigh 0:46 .8:-4 1.6:46; right.knee 0:10 .8:78 1.6:10; left.knee 0:78 .8:10 1.6:78; "
            + "thigh.out 0:16; foot.pitch 0:50",
            isLooping: true, liesOnGround: true, speed: .7f);

        // Numbers are written invariantly, because a culture with a decimal comma would turn -0.05
        // into -0,05 in the key text. A side of 1 and a turn of 18 give a yaw of 18 at .08 and 9
        // at .25; side -1 mirrors it.
        static string Stagger(float side, float pitch, float turn) =>
            FormattableString.Invariant($"back.pitch 0:0 .08:{pitch} .25:{pitch / 2} .6:0; ")
            + FormattableString.Invariant($"back.yaw 0:0 .08:{turn * side} .25:{turn * side / 2} .6:0; ")
            + FormattableString.Invariant($"back.roll 0:0 .08:{-12 * side} .3:{-5 * side} .6:0; ")
            + FormattableString.Invariant($"head.yaw 0:0 .1:{26 * side} .3:{10 * side} .6:0; head.pitch 0:0 .1:{pitch} .6:0; ")
            + FormattableString.Invariant($"hips.x 0:0 .1:{-.05f * side} .6:0; ")
            + "hips.y 0:0 .12:-.07 .6:0; arm 0:2 .1:24 .3:16 .6:2; out 0:9 .1:28 .3:22 .6:9; elbow 0:14 .1:46 .3:40 .6:14";
    }

    /// <summary>
    /// The posture of a thrown person. The hips stay where they are in standing, because they define the place of the body.
    /// </summary>
    Clip Fly() => recorder.Record("Thrown", .9f, time =>
    {
        var posture = new Posture { HipsTurn = new Vector3(-86 * Math.Clamp(time / .4f, 0, 1), 0, 0), SpineTurn = new Vector3(-8, 0, 0) };
        // The sign makes the two sides unequal: the right arm gets 18 and the left 2, the right
        // knee 36 and the left 8.
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
            (limb.Arm, limb.Out, limb.Elbow, limb.Thigh, limb.Knee, limb.ThighOut) =
                (10 + 8 * sign, 52, 24, 12 + 10 * sign, 22 + 14 * sign, 10);
        return posture;
    });
}
