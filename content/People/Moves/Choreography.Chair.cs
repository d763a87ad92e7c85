namespace People.Moves;

/// <summary>The movements on chairs and beds. The origin of the animations is at the seat.</summary>
sealed partial class Choreography
{
    /// <summary>Distance in metres from the middle of the seat to the feet.</summary>
    const float BeforeSeat = .38f;

    IEnumerable<Clip> OnChair() =>
    [
        SitOnChair(), .. ToBothSides("Shuffle", .48f, .05f), .. ToBothSides("Turn", .125f, .012f),
        recorder.Record("SitDown", 1.2f, time => GoingDown(time / 1.2f)),
        recorder.Record("StandUp", 1.1f, time => GoingDown(1 - time / 1.1f)),
        // On the end of a bed: sitting down and lying back.
        recorder.Record("LieDown", 2.9f, time => time < 1.2f ? GoingDown(time / 1.2f) : Reclining((time - 1.2f) / 1.7f)),
        recorder.Record("LieIdle", 5, time =>
        {
            var posture = Reclining(1);
            posture.SpineTurn.X += 1.5f * MathF.Sin(time / 5 * MathF.Tau);
            posture.HeadTurn.Y = 14 * MathF.Sin(time / 5 * MathF.Tau);
            return posture;
        }, isLooping: true),
        recorder.Record("LieUp", 2.6f, time => time < 1.5f ? Reclining(1 - time / 1.5f) : GoingDown(1 - (time - 1.5f) / 1.1f)),
        // Before a mirror: turning the head and arranging the hair.
        recorder.Record("SitMirror", 3, time =>
        {
            var posture = Seated(time);
            var share = Math.Clamp(MathF.Min(time, 3 - time) / .5f, 0, 1);
            posture.HeadTurn = new Vector3(-4 * share, 34 * Beat(time, 3), 4 * Beat(time, 3));
            posture.SpineTurn += new Vector3(3 * share, 6 * Beat(time, 3), 0);
            return posture;
        }),
    ];

    /// <summary>
    /// Returns a movement to the left and its mirror image. The person is carried sideways in two steps, feet first, with the weight on the
    /// hands.
    /// </summary>
    Clip[] ToBothSides(string name, float stride, float rise)
    {
        var left = recorder.Record($"{name}Left", 1.4f, time =>
        {
            var go = time / .7f % 1;
            var effort = MathF.Sin(go * MathF.PI);
            var posture = Seated(0);
            posture.Hips.Y += rise * effort;
            posture.HipsTurn = new Vector3(90 * rise * effort, 0, 0);
            posture.SpineTurn = new Vector3(2 + 140 * rise * effort, 0, 0);
            foreach (var (limb, from) in new[] { (posture.Left, 0), (posture.Right, .45f) })
            {
                var step = Math.Clamp((go - from) / .55f, 0, 1);
                limb.Ankle += new Vector3((Smooth(go) - Smooth(step)) * stride, .06f * MathF.Sin(step * MathF.PI), 0);
                limb.Elbow -= 1240 * rise * effort;
                limb.Twist -= 500 * rise * effort;
            }
            return posture;
        });
        return [left, Recorder.Mirror(left, $"{name}Right")];

        static float Smooth(float share) => share * share * (3 - 2 * share);
    }

    /// <summary>Sitting with the hands on the knees.</summary>
    Clip SitOnChair() => recorder.Record("SitIdle", 3.6f, Seated, isLooping: true);

    Posture Seated(float time)
    {
        var breath = MathF.Sin(time / 3.6f * MathF.Tau);
        var posture = new Posture { Hips = new Vector3(0, -.47f, 0), SpineTurn = new Vector3(2 + 1.2f * breath, 0, 0) };
        recorder.Stand(posture, .03f);
        foreach (var limb in new[] { posture.Right, posture.Left })
        {
            limb.Ankle += new Vector3(0, 0, BeforeSeat);
            Rest(limb);
        }
        return posture;
    }

    /// <summary>Lays the hand of a sitting person on the thigh. The elbow fits between the arms of a chair.</summary>
    static void Rest(Posture.Limb limb) => (limb.Arm, limb.Out, limb.Elbow, limb.Twist, limb.Fingers) = (9, 13, 86, 25, 30);

    /// <summary>Returns the posture between sitting (0) and lying on the back (1). The head lies behind the seat.</summary>
    static Posture Reclining(float share)
    {
        const float flat = 88;
        share = Math.Clamp(share, 0, 1);
        share = share * share * (3 - 2 * share);
        var drawn = MathF.Sin(share * MathF.PI);
        var posture = new Posture
        {
            Hips = Vector3.Lerp(new Vector3(0, -.47f, 0), new Vector3(0, -.385f, -.98f), share),
            HipsTurn = new Vector3(2 - (flat + 2) * share, 0, 0),
            // The head lies on a pillow.
            HeadTurn = new Vector3(14 * share, 0, 0), HeadFollows = float.Lerp(.4f, .85f, share),
        };
        foreach (var limb in new[] { posture.Right, posture.Left })
        {
            Rest(limb);
            (limb.Thigh, limb.Knee, limb.FootPitch, limb.Arm, limb.Out, limb.Elbow, limb.Twist) =
                (flat * (1 - share) + 40 * drawn, flat * (1 - share) + 30 * drawn, 20 * share,
                float.Lerp(limb.Arm, -2, share), float.Lerp(limb.Out, 9, share), float.Lerp(limb.Elbow, 6, share),
                limb.Twist * (1 - share));
        }
        return posture;
    }

    /// <summary>Returns the posture between standing before the seat (0) and sitting on it (1).</summary>
    Posture GoingDown(float share)
    {
        share = Math.Clamp(share, 0, 1);
        share = share * share * (3 - 2 * share);
        var (seated, standing) = (Seated(0), recorder.Standing());
        var lean = MathF.Sin(share * MathF.PI);
        var posture = new Posture
        {
            Hips = Vector3.Lerp(standing.Hips + new Vector3(0, 0, BeforeSeat), seated.Hips, share) - new Vector3(0, 0, .07f * lean),
            HipsTurn = new Vector3(26 * lean, 0, 0), SpineTurn = seated.SpineTurn * share + new Vector3(14 * lean, 0, 0),
            HeadTurn = new Vector3(-12 * lean, 0, 0),
        };
        foreach (var (limb, down, up) in new[] { (posture.Right, seated.Right, standing.Right),
            (posture.Left, seated.Left, standing.Left) })
            (limb.Ankle, limb.FootYaw, limb.Arm, limb.Out, limb.Elbow, limb.Twist, limb.Fingers) =
                (down.Ankle, down.FootYaw, float.Lerp(up.Arm, down.Arm, share) + 12 * lean, float.Lerp(up.Out, down.Out, share),
                float.Lerp(up.Elbow, down.Elbow, share), down.Twist * share, float.Lerp(up.Fingers, down.Fingers, share));
        return posture;
    }
}
