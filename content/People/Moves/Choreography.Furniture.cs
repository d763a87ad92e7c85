/*
 * Builds clips for people sitting, and for people standing with a glass. Each clip pairs a
 * starting posture with a small function that changes it for one moment, and the recorder receives
 * the result. Movement comes from Beat, whose periods here all fit a whole number of times into
 * the clip length, or from the key curves below the list, which drive the arm in clips that play
 * once.
 */
namespace People.Moves;

/// <summary>What people do on seats, at a computer, at a bar and with their feet in a pool.</summary>
sealed partial class Choreography
{
    IEnumerable<Clip> OnFurniture() =>
    [
        // Other ways of sitting.
        Seating("SitCrossed", 4.4f, static (p, t) =>
        {
            // The right ankle is cleared and that leg is given by its angles instead, while the
            // left leg stays as Seated placed it.
            p.SpineTurn = new Vector3(-5 + Beat(t, 4.4f), 5, 0);
            (p.Right.Ankle, p.Right.Thigh, p.Right.ThighOut, p.Right.Knee) = (null, 106, -12, 78);
            p.Right.FootPitch = 12 + 10 * Beat(t, 2.2f);
            Bend(p.Right, 34, 4, 62, 30, 24);
            Bend(p.Left, 26, 6, 72, 38, 24);
        }),
        Seating("SitForward", 5, static (p, t) =>
        {
            (p.SpineTurn.X, p.HeadFollows) = (34 + Beat(t, 5), .35f);
            p.HeadTurn = new Vector3(-6, 14 * Beat(t, 5), 0);
            foreach (var limb in new[] { p.Right, p.Left })
                Bend(limb, 34, 6, 64, 34, 40);
        }),
        Seating("SitBack", 4.8f, static (p, t) =>
        {
            (p.SpineTurn.X, p.HeadTurn) = (-14 + 1.2f * Beat(t, 4.8f), new Vector3(-8, 10 * Beat(t, 4.8f), 0));
            foreach (var limb in new[] { p.Right, p.Left })
            {
                Bend(limb, -28, 20, 12, 0, 4);
                // Ankle can be null, and adding to null leaves null, so this offset works only
                // while Seated supplies an ankle.
                limb.Ankle += new Vector3(0, 0, .14f);
            }
        }),
        Seating("SitPaddle", 2.4f, static (p, t) =>
        {
            p.SpineTurn.X = -4;
            foreach (var (limb, side) in new[] { (p.Right, 1), (p.Left, -1) })
            {
                // The feet splash in turn.
                var forward = side * Beat(t, 1.2f);
                // At forward 1 the foot rises by .07 and goes .17 ahead; at -1 it is only .01 up
                // and .01 back. The side gives the legs opposite signs.
                limb.Ankle += new Vector3(0, .04f + .03f * forward, .08f + .09f * forward);
                limb.FootPitch = 14 * forward;
                Bend(limb, -12, 18, 14, 0, 6);
            }
        }),
        // The cigarette goes to the mouth twice. Between the two, the smoker looks after the smoke.
        Seating("SitSmoke", 8, (p, t) =>
        {
            var up = smoking.Evaluate(t);
            // At up 0 the arm stays as Seated left it, and at up 1 it has the angles given here.
            // The head's backward tilt fades by the same share.
            Lift(p.Right, up, 66, 128, 34, 40);
            p.Right.Fingers = 30;
            (p.SpineTurn.X, p.HeadTurn) = (-3, new Vector3(3 * up - 12 * (1 - up) * MathF.Max(0, Beat(t, 4)), 0, 0));
        }, isLooping: false),
        Seating("SitType", 2.4f, static (p, t) =>
        {
            (p.SpineTurn.X, p.HeadTurn) = (7, new Vector3(5, 5 * Beat(t, 2.4f), 0));
            // The left hand runs .17 s ahead in a stroke of .3 s, a little over half a stroke, so
            // the hands alternate.
            foreach (var (limb, shift) in new[] { (p.Right, 0), (p.Left, .17f) })
            {
                Bend(limb, 30 + 1.5f * Beat(t + shift, .3f), 4, 72 + 3 * Beat(t + shift, .3f), 14, 22 + 16 * Beat(t + shift, .3f));
                limb.Hand = 2 * Beat(t + shift, 1.2f);
            }
        }),
        Seating("SitThink", 5, static (p, t) =>
        {
            (p.SpineTurn, p.HeadTurn) = (new Vector3(12, 4, 0), new Vector3(4, 6 * Beat(t, 5), 5));
            Bend(p.Right, 48, 0, 134, 30, 46);
            Bend(p.Left, 30, 2, 82, 44, 20);
        }),
        // Standing with a glass: at rest, leaning on the bar, drinking, and raising it to the others.
        WithGlass("BarStand", 5, static (p, t) => p.HeadTurn.Y = 16 * Beat(t, 5)),
        WithGlass("BarSway", 2.4f, static (p, t) =>
        {
            p.Hips.X += .03f * Beat(t, 2.4f);
            (p.HipsTurn.Z, p.SpineTurn) = (3 * Beat(t, 2.4f), new Vector3(2 * Beat(t, 1.2f), 0, -6 * Beat(t, 2.4f)));
            p.HeadTurn.X = 5 * Beat(t, .6f);
        }),
        WithGlass("BarSip", 3, (p, t) =>
        {
            var up = sipping.Evaluate(t);
            Lift(p.Right, up, 72, 125, 34, 50);
            p.HeadTurn.X = -6 * up;
        }, isLooping: false),
        WithGlass("BarToast", 3.4f, (p, t) =>
        {
            var up = toasting.Evaluate(t);
            Lift(p.Right, up, 112, 38, 0, 0);
            (p.SpineTurn.X, p.HeadTurn.X) = (5 * up, -8 * up);
        }, isLooping: false),
    ];

    /// <summary>
    /// Keys are second:value. Each curve starts and ends at 0, so the arm leaves and regains its
    /// starting pose, and its last key equals the length of its clip: 8, 3 and 3.4. Change both
    /// together.
    /// </summary>
    static readonly Curve smoking = Keys.Of("0:0 .9:1 2.1:1 3:0 4.4:0 5.2:1 6.2:1 7.1:0 8:0"), sipping = Keys.Of("0:0 .7:1 2.1:1 3:0"),
        toasting = Keys.Of("0:0 .6:1 2.4:1 3.4:0");

    /// <summary>
    /// The posture is fetched anew for each time, because shapes add to some values and would pile
    /// up changes on a shared one.
    /// </summary>
    Clip Seating(string name, float length, Shape shape, bool isLooping = true) => recorder.Record(name, length, time =>
    {
        var posture = Seated(0);
        shape(posture, time);
        return posture;
    }, isLooping);

    /// <summary>
    /// The right arm is bent before the shape runs, so Lift starts from this hold and returns to it
    /// at share 0.
    /// </summary>
    Clip WithGlass(string name, float length, Shape shape, bool isLooping = true) => recorder.Record(name, length, time =>
    {
        var posture = recorder.Standing();
        Bend(posture.Right, 6, 8, 92, 4, 52);
        shape(posture, time);
        return posture;
    }, isLooping);

    /// <summary>Moves an arm by a share of the way to other angles.</summary>
    static void Lift(Posture.Limb limb, float share, float arm, float elbow, float twist, float hand) =>
        (limb.Arm, limb.Elbow, limb.Twist, limb.Hand) = (float.Lerp(limb.Arm, arm, share), float.Lerp(limb.Elbow, elbow, share),
            float.Lerp(limb.Twist, twist, share), float.Lerp(limb.Hand, hand, share));
}
