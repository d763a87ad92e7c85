namespace People.Moves;

/// <summary>The movements of pedestrians who stay in one place.</summary>
sealed partial class Choreography
{
    /// <summary>Talking with the hands, with nods and pauses for listening.</summary>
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

    /// <summary>Aiming with a pistol in both hands.</summary>
    internal Clip Aim() => recorder.Record("Aim", 2, time =>
    {
        var posture = recorder.Standing();
        posture.SpineTurn = new Vector3(4 + .8f * MathF.Sin(time * MathF.PI), 0, 0);
        Point(posture);
        return posture;
    }, isLooping: true);

    internal Clip RunAiming() => recorder.Record("RunAiming", Gait.Jog, (posture, _) => Point(posture));

    /// <summary>Reloading: the pistol is drawn in to the chest, and a magazine from the belt is pushed in from below.</summary>
    internal Clip Reload()
    {
        var drawnIn = Keys.Of("0:0 .25:1 1.3:1 1.6:0");
        var belt = Keys.Of("0:0 .3:0 .6:1 .75:1 1.05:0 1.6:0");
        return recorder.Record("Reload", 1.6f, time =>
        {
            var posture = recorder.Standing();
            Point(posture);
            var (near, down) = (drawnIn.Evaluate(time), belt.Evaluate(time));
            posture.SpineTurn = new Vector3(4, 0, 0);
            posture.HeadTurn = new Vector3(16 * near, 0, 0);
            posture.Right.Arm -= 46 * near;
            posture.Right.Elbow += 72 * near;
            posture.Left.Arm -= 40 * near + 30 * down;
            posture.Left.Elbow += 62 * near - 24 * down;
            posture.Left.Out += 34 * down;
            return posture;
        });
    }

    /// <summary>Stretches out the arms with a pistol in the right fist, and closes the left hand round it.</summary>
    void Point(Posture posture)
    {
        const float apart = .04f, bend = 10;
        var shoulder = figure["RightUpperArm"].Joint;
        var reach = Vector3.Distance(shoulder, figure["RightHand"].Joint);
        var inwards = -MathF.Asin((shoulder.X - apart / 2) / reach) * Angles.ToDegrees;
        (posture.Right.Arm, posture.Right.Out, posture.Right.Elbow, posture.Right.Fingers) = (80, inwards, bend, 70);
        (posture.Left.Arm, posture.Left.Out, posture.Left.Elbow, posture.Left.Fingers) = (78, inwards, bend, 80);
    }

    /// <summary>Running away with the hands before the face and the head drawn in.</summary>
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

    /// <summary>Sitting on a bench of knee height with the hands in the lap. The body's place is that of the seat.</summary>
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
                Rest(limb);
            }
            return posture;
        }, isLooping: true);
    }

    /// <summary>Listening with folded arms, with an occasional nod.</summary>
    internal Clip Listen()
    {
        var nod = Keys.Of("0:0 .5:9 .8:2 1.1:8 1.5:0 3.2:0 3.5:7 3.9:0 5:0");
        var weight = Keys.Of("0:-1 2.2:-1 2.9:1 4.4:1 5:-1");
        return recorder.Record("Listen", 5, time =>
        {
            var posture = Leaning(weight.Evaluate(time));
            posture.HeadTurn = new Vector3(nod.Evaluate(time), 0, 4 * weight.Evaluate(time));
            foreach (var limb in new[] { posture.Right, posture.Left })
                (limb.Arm, limb.Out, limb.Elbow, limb.Twist) = (limb == posture.Right ? 30 : 24, 10, 104, 80);
            return posture;
        }, isLooping: true);
    }

    /// <summary>Laughing: leaning back, shaking, and touching the chest.</summary>
    internal Clip Laugh()
    {
        var laughs = Keys.Of("0:0 .5:1 2:1 2.8:0 4:0");
        return recorder.Record("Laugh", 4, time =>
        {
            var share = laughs.Evaluate(time);
            var posture = Leaning(.6f);
            posture.SpineTurn = new Vector3(-9 * share + 2.2f * share * MathF.Sin(time * MathF.Tau * 3.5f), 0, -3);
            posture.HeadTurn = new Vector3(-11 * share, 0, 5 * share);
            (posture.Right.Arm, posture.Right.Elbow, posture.Right.Twist) = (2 + 26 * share, 14 + 92 * share, 46 * share);
            (posture.Left.Arm, posture.Left.Elbow) = (2 + 10 * share, 14 + 40 * share);
            return posture;
        }, isLooping: true);
    }

    /// <summary>Reading from the palm of a hand, and looking up now and then.</summary>
    internal Clip Wait()
    {
        var reads = Keys.Of("0:1 3.4:1 3.9:0 5.6:0 6.2:1 8:1");
        var weight = Keys.Of("0:1 3:1 3.8:-1 7:-1 8:1");
        return recorder.Record("Wait", 8, time =>
        {
            var share = reads.Evaluate(time);
            var posture = Leaning(weight.Evaluate(time));
            posture.HeadTurn = new Vector3(24 * share, 34 * (1 - share), 0);
            (posture.Right.Arm, posture.Right.Out, posture.Right.Elbow, posture.Right.Twist) = (14 + 10 * share, 8, 84 + 16 * share, 26);
            return posture;
        }, isLooping: true);
    }

    /// <summary>Looking at a shop window: hands behind the back, bending forwards.</summary>
    internal Clip Browse()
    {
        var bends = Keys.Of("0:0 1.2:0 1.9:1 4:1 4.8:0 7:0");
        var looks = Keys.Of("0:14 1:14 2:-4 3.2:-16 4.2:-10 5.4:12 7:14");
        return recorder.Record("Browse", 7, time =>
        {
            var share = bends.Evaluate(time);
            var posture = Leaning(-.5f + share);
            posture.HipsTurn.X = 7 * share;
            posture.SpineTurn.X = 3 + 11 * share;
            posture.HeadTurn = new Vector3(7 - 4 * share, looks.Evaluate(time), 0);
            foreach (var limb in new[] { posture.Right, posture.Left })
                (limb.Arm, limb.Out, limb.Elbow, limb.Twist) = (-26, 14, 44, 70);
            return posture;
        }, isLooping: true);
    }

    /// <summary>Returns the posture of standing with more weight on one leg: -1 is the left, 1 the right.</summary>
    Posture Leaning(float side)
    {
        var posture = recorder.Standing();
        posture.Hips += new Vector3(.032f * side, -.007f, 0);
        posture.HipsTurn = new Vector3(0, 0, 3.5f * side);
        posture.SpineTurn = new Vector3(1, 0, -5 * side);
        return posture;
    }
}
