namespace People.Moves;

/// <summary>A jump out of a run: one leg pushes off, both knees come up, and the legs reach for the ground.</summary>
sealed partial class Choreography
{
    /// <summary>Seconds from take-off to landing.</summary>
    const float Flight = .8f;

    /// <summary>The jump is recorded as two clips. This is the length in seconds of the first, in which one leg pushes off.</summary>
    const float Push = .2f;

    readonly Curve leadingThigh = Keys.Of("0:20 .18:66 .42:88 .66:48 .8:34"), leadingKnee = Keys.Of("0:62 .18:82 .42:98 .66:32 .8:12");
    readonly Curve pushingThigh = Keys.Of("0:-14 .14:-32 .42:42 .66:14 .8:2"), pushingKnee = Keys.Of("0:24 .14:14 .42:96 .66:56 .8:36");
    readonly Curve leadingToes = Keys.Of("0:10 .42:26 .8:-8"), pushingToes = Keys.Of("0:40 .14:56 .42:34 .8:12");
    readonly Curve lean = Keys.Of("0:10 .14:4 .42:22 .8:8"), swing = Keys.Of("0:20 .18:52 .42:26 .8:-12");
    readonly Curve spread = Keys.Of("0:14 .18:18 .42:40 .8:30");

    Clip LeapOff() => recorder.Record("JumpMove", Push, Leap);

    /// <summary>The second half of the jump. During a longer fall its last posture stays.</summary>
    Clip LeapOn() => recorder.Record("AirMove", Flight - Push, time => Leap(Push + time));

    Posture Leap(float time)
    {
        var posture = new Posture { HipsTurn = new Vector3(6, 0, 0), SpineTurn = new Vector3(lean.Evaluate(time), 0, 0) };
        (posture.Right.Thigh, posture.Right.Knee) = (leadingThigh.Evaluate(time), leadingKnee.Evaluate(time));
        (posture.Left.Thigh, posture.Left.Knee) = (pushingThigh.Evaluate(time), pushingKnee.Evaluate(time));
        (posture.Right.FootPitch, posture.Left.FootPitch) = (leadingToes.Evaluate(time), pushingToes.Evaluate(time));
        foreach (var (limb, sign) in new[] { (posture.Right, -1), (posture.Left, 1) })
        {
            limb.Arm = 14 + sign * swing.Evaluate(time);
            limb.Out = spread.Evaluate(time);
            limb.Elbow = 62;
        }
        return posture;
    }
}
