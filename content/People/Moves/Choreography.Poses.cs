/*
 * Builds the clips of the poses from small functions that change a standing posture in place. Pose
 * calls such a function for each moment and blends its result with standing at both ends, while
 * Danced, used for the dance that goes on, records without blending and loops. Beat supplies the
 * rhythm, and Bend sets the angles of an arm. The functions get the time since the start of the
 * clip, so a pose already moves while it is being blended in.
 */
namespace People.Moves;

/// <summary>The poses that players choose from the wheel. Each begins and ends with standing.</summary>
sealed partial class Choreography
{
    /// <summary>Seconds until the pose is reached.</summary>
    const float In = .35f;

    /// <summary>Seconds until the pose is left.</summary>
    const float Out = .4f;

    /// <summary>
    /// These names lack the prefix that Pose puts before them: "Wave" is recorded as "PoseWave". A
    /// new entry needs a call of Pose with the same name in Poses. "DanceOn" is not listed, as it
    /// only continues the dance.
    /// </summary>
    internal static readonly string[] PoseNames =
        ["Wave", "Clap", "Dance", "Bow", "Praise", "Heart", "Laugh", "Cry", "Sit", "Salute", "Shrug", "Cheer"];

    /// <summary>
    /// Changes the given posture and returns nothing; the caller goes on with the same object.
    /// </summary>
    delegate void Shape(Posture posture, float time);

    Clip[] Poses() =>
    [
        Pose("Wave", 2.6f, static (p, t) =>
        {
            // The elbow swings between 66 and 106 degrees, once in .6 seconds.
            Bend(p.Right, 0, 96, 86 + 20 * Beat(t, .6f), -90, 2);
            (p.HeadTurn, p.SpineTurn) = (new Vector3(-2, 0, -6), new Vector3(0, 0, 4));
        }),
        Pose("Clap", 2.9f, static (p, t) =>
        {
            foreach (var limb in new[] { p.Right, p.Left })
                Bend(limb, 34, -15 - 11 * Beat(t, .34f), 78, 0, 0);
            // The period is twice that of the hands, so the head nods once for two claps.
            p.HeadTurn.X = 4 * Beat(t, .68f);
        }),
        Pose("Dance", 6.4f, Dance),
        Danced("DanceOn", Dance, length: 2.4f),
        Pose("Bow", 2.4f, static (p, _) =>
        {
            // The hips move back while the trunk tilts forwards, which keeps the weight above the
            // feet.
            p.Hips += new Vector3(0, -.03f, -.1f);
            (p.HipsTurn.X, p.SpineTurn.X, p.HeadFollows) = (34, 22, .8f);
            Bend(p.Right, 36, 6, 62, 62, 10);
            Bend(p.Left, 20, 9, 10, 0, 14);
        }),
        Pose("Praise", 2.2f, static (p, t) =>
        {
            Bend(p.Right, 64, 8, 44, 0, 96);
            p.HeadTurn.X = 8 * Beat(t, .7f);
        }),
        Pose("Heart", 3, static (p, t) =>
        {
            foreach (var limb in new[] { p.Right, p.Left })
                Bend(limb, 6, 162, 62, -90, 36);
            (p.HipsTurn.Z, p.SpineTurn.Z) = (3 * Beat(t, 1.2f), -6 * Beat(t, 1.2f));
        }),
        Pose("Laugh", 3, static (p, t) =>
        {
            p.SpineTurn.X = -9 + 4 * Beat(t, .22f);
            (p.HeadFollows, p.HeadTurn.X) = (.6f, -12 + 3 * Beat(t, .22f));
            foreach (var limb in new[] { p.Right, p.Left })
                Bend(limb, 18, 14, 92, 62, 20);
        }),
        Pose("Cry", 3.4f, static (p, t) =>
        {
            (p.SpineTurn.X, p.HeadFollows, p.HeadTurn.X) = (16 + 2 * Beat(t, .4f), .8f, 12);
            foreach (var limb in new[] { p.Right, p.Left })
                Bend(limb, 58, 4, 132, 14, 60);
        }),
        Pose("Sit", 10, static (p, t) =>
        {
            // Between sets this flag if either posture has it, so it holds for the whole clip,
            // even at the ends where the share of the pose is 0.
            p.IsOnGround = true;
            (p.HipsTurn.X, p.SpineTurn.X, p.HeadTurn) = (-14, 10 + Beat(t, 3.6f), new Vector3(0, 16 * Beat(t, 6), 0));
            foreach (var limb in new[] { p.Right, p.Left })
            {
                // Standing places the feet by their ankles, but here the legs are given by angles.
                // Between blends an ankle only if both postures have one, so the blended legs get
                // no ankle target either, and the thigh and knee angles are blended instead.
                limb.Ankle = null;
                (limb.Thigh, limb.Knee, limb.ThighOut, limb.FootPitch) = (112, 78, 10, 0);
                Bend(limb, 48, 4, 34, 10, 20);
            }
        }),
        Pose("Salute", 2.2f, static (p, _) =>
        {
            Bend(p.Right, 22, 98, 143, -90, 0);
            p.SpineTurn.X = -3;
        }),
        Pose("Shrug", 2, static (p, _) =>
        {
            foreach (var limb in new[] { p.Right, p.Left })
                Bend(limb, 8, 22, 92, -52, 0);
            (p.HeadTurn, p.SpineTurn.X) = (new Vector3(4, 0, 11), -3);
        }),
        Pose("Cheer", 2.8f, static (p, t) =>
        {
            // Only the upper half of the wave is a jump; in the lower half the knees give way. At
            // .155 seconds the hips are .11 up and the ankles .09, at .465 the hips are .05 down
            // and the feet stay on the ground.
            var up = MathF.Max(0, Beat(t, .62f));
            p.Hips += new Vector3(0, .11f * up - .05f * MathF.Max(0, -Beat(t, .62f)), 0);
            foreach (var limb in new[] { p.Right, p.Left })
            {
                Bend(limb, 158, 20, 34 - 26 * up, 0, 80);
                limb.Ankle += new Vector3(0, .09f * up, 0);
                limb.FootPitch = 30 * up;
            }
            p.HeadTurn.X = -8;
        }),
    ];

    Clip Pose(string name, float length, Shape shape) => recorder.Record($"Pose{name}", length, time =>
    {
        var posed = recorder.Standing();
        shape(posed, time);
        // The share rises during In, falls during Out and is 1 between them. The smooth curve
        // starts and ends without a jerk: a quarter of the way in, .25 becomes about .16, while .5
        // stays .5. A clip shorter than In and Out together would never reach the full pose.
        var share = Math.Clamp(MathF.Min(time / In, (length - time) / Out), 0, 1);
        return Between(recorder.Standing(), posed, share * share * (3 - 2 * share));
    });

    /// <summary>A dance that repeats after 1.2 seconds.</summary>
    static void Dance(Posture p, float t)
    {
        // The body sways once while it bounces twice. Since both waves fit into 1.2 seconds, the
        // 2.4 seconds of "DanceOn" hold two whole rounds and can loop.
        var (side, bounce) = (Beat(t, 1.2f), Beat(t, .6f));
        p.Hips += new Vector3(.06f * side, -.05f - .03f * bounce, 0);
        (p.HipsTurn, p.SpineTurn) = (new Vector3(0, 10 * side, 5 * side), new Vector3(4, -14 * side, -9 * side));
        Bend(p.Right, 62 + 34 * side, 30, 84 - 12 * bounce, 0, 20);
        Bend(p.Left, 62 - 34 * side, 30, 84 - 12 * bounce, 0, 20);
        // The foot away from the weight is lifted: the hips go right with a positive side, when
        // the left foot rises by up to .07, and the reverse.
        p.Right.Ankle += new Vector3(.05f, MathF.Max(0, -side) * .07f, 0);
        p.Left.Ankle += new Vector3(-.05f, MathF.Max(0, side) * .07f, 0);
    }

    /// <summary>Returns a sine wave between -1 and 1 that repeats after the given number of seconds.</summary>
    static float Beat(float time, float seconds) => MathF.Sin(time / seconds * MathF.Tau);

    /// <summary>
    /// Replaces all five values of the arm, whatever standing gave them, and leaves the leg and the
    /// tilt of the hand alone.
    /// </summary>
    static void Bend(Posture.Limb limb, float arm, float aside, float elbow, float twist, float fingers) =>
        (limb.Arm, limb.Out, limb.Elbow, limb.Twist, limb.Fingers) = (arm, aside, elbow, twist, fingers);
}
