namespace People.Moves;

/// What people in the street do while they stay where they are.
sealed partial class Choreography
{
    /// Talks with the hands, nods and listens in between.
    internal Clip Chat()
    {
        var right = Keys.Of("0:0 .4:1 .8:.6 1.2:1 1.7:0 4:0");
        var left = Keys.Of("0:0 1.5:0 1.9:1 2.3:.5 2.7:1 3.2:0 4:0");
        var weight = Keys.Of("0:1 1.6:1 2.2:-1 3.6:-1 4:1");
        return recorder.Record("Chat", 4, time =>
        {
            var posture = recorder.Standing();
            posture.Hips += new Vector3(.025f * weight.Evaluate(time), -.006f, 0);
            posture.HipsTurn = new Vector3(0, 0, 3 * weight.Evaluate(time));
            posture.SpineTurn = new Vector3(1.5f * right.Evaluate(time), 0, -4 * weight.Evaluate(time));
            posture.HeadTurn = new Vector3(3 * MathF.Sin(time * MathF.Tau * 1.25f) * (right.Evaluate(time) + left.Evaluate(time)), 0, 0);
            Speak(posture.Right, right.Evaluate(time));
            Speak(posture.Left, left.Evaluate(time));
            return posture;
        }, isLooping: true);

        static void Speak(Posture.Limb limb, float share)
        {
            limb.Arm += 16 * share;
            limb.Elbow += 66 * share;
            limb.Out += 6 * share;
        }
    }

    /// Runs for his life: the hands before the face, the head between the shoulders.
    internal Clip Flee() => recorder.Record("Flee", Gait.Jog, static (posture, phase) =>
    {
        posture.SpineTurn.X += 9;
        posture.HeadTurn.X += 10;
        foreach (var (limb, side) in new[] { (posture.Right, -1), (posture.Left, 1) })
        {
            var swing = side * MathF.Cos((phase - .04f) * MathF.Tau);
            limb.Arm = 62 + 20 * swing;
            limb.Elbow = 104 + 12 * swing;
            limb.Out = 20;
        }
    });

    /// On a bench as high as the knees, hands in the lap. The body stands where the seat is.
    internal Clip SitDown()
    {
        var look = Keys.Of("0:0 1:16 2.4:16 3.2:-10 4.6:-14 5.4:0 6:0");
        return recorder.Record("SitOnBench", 6, time =>
        {
            var breath = MathF.Sin(time / 3 * MathF.Tau);
            var knee = figure["RightShin"].Joint.Y;
            var posture = new Posture
            {
                Hips = new Vector3(0, .46f + .10f - figure["Hips"].Joint.Y, 0), HipsTurn = new Vector3(-6, 0, 0),
                SpineTurn = new Vector3(4 + breath, 0, 0), HeadTurn = new Vector3(0, look.Evaluate(time), 0),
            };
            foreach (var (limb, side) in new[] { (posture.Right, 1), (posture.Left, -1) })
            {
                limb.Ankle = new Vector3(side * figure["RightThigh"].Joint.X * 1.25f, figure["RightFoot"].Joint.Y, knee * .86f);
                limb.Arm = 26;
                limb.Out = 4;
                limb.Elbow = 58;
            }
            return posture;
        }, isLooping: true);
    }
}
