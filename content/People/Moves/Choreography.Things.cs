/*
 * Builds the clips for shaking, hammering, climbing, pressing and picking up. The first three
 * compute whole postures from a sine of the time and are recorded as they are. The last two go
 * through InPassing, which drives a change of standing by a share from 0 to 1 and records it as a
 * difference, so that it can be laid over another movement.
 */
namespace People.Moves;

/// <summary>The movements at things that players use.</summary>
sealed partial class Choreography
{
    IEnumerable<Clip> AtThings() =>
    [
        // Shaking a tree trunk with both hands and the weight of the body.
        recorder.Record("Shake", .8f, time =>
        {
            // One push and one pull fill the loop. At 1 the elbows are nearly straight at 8
            // degrees and the hips .01 back; at -1 the elbows are bent to 60 and the hips .11
            // back.
            var push = MathF.Sin(time / .8f * MathF.Tau);
            var posture = new Posture
            {
                Hips = new Vector3(0, -.09f, -.06f + .05f * push), HipsTurn = new Vector3(10 + 5 * push, 0, 0),
                SpineTurn = new Vector3(5 + 4 * push, 0, 0), HeadTurn = new Vector3(-24, 0, 0), HeadFollows = .5f,
            };
            recorder.Stand(posture, .08f);
            // The ankles are moved after Stand, since adding to an ankle that is still null leaves
            // it null. The feet end up .4 apart in a stride, the left one in front.
            posture.Left.Ankle += new Vector3(0, 0, .16f);
            posture.Right.Ankle += new Vector3(0, 0, -.24f);
            foreach (var limb in new[] { posture.Right, posture.Left })
                (limb.Arm, limb.Out, limb.Elbow) = (84 - 4 * push, -4, 34 - 26 * push);
            return posture;
        }, isLooping: true),
        // Hammering on a bench, while the other hand holds the piece.
        recorder.Record("Hammer", .9f, time =>
        {
            // The square keeps the value between 0 and 1 and lets it start and end at rest: 0 at
            // the start, .5 at .225 seconds, 1 at .45 and 0 again at .9, where the loop closes.
            var raised = MathF.Pow(MathF.Sin(time / .9f * MathF.PI), 2);
            var posture = new Posture
            {
                Hips = new Vector3(0, -.03f, -.04f), HipsTurn = new Vector3(9, 0, 0),
                SpineTurn = new Vector3(9 - 5 * raised, -6 * raised, 0),
                HeadTurn = new Vector3(16, 0, 0), HeadFollows = .4f,
            };
            recorder.Stand(posture, .06f);
            (posture.Left.Arm, posture.Left.Out, posture.Left.Elbow) = (40, 2, 52);
            (posture.Right.Arm, posture.Right.Out, posture.Right.Elbow, posture.Right.Fingers) =
                (38 + 34 * raised, 6, 44 + 56 * raised, 70);
            return posture;
        }, isLooping: true),
        // Climbing over an edge, hands first and with the knees drawn up. The game moves the body.
        recorder.Record("Climb", .7f, time =>
        {
            // Half a wave: 0 at both ends and 1 at .35 seconds. The clamp keeps it from turning
            // negative for a time outside the clip.
            var over = MathF.Sin(Math.Clamp(time / .7f, 0, 1) * MathF.PI);
            var posture = new Posture
            {
                Hips = new Vector3(0, -.3f * over, 0), HipsTurn = new Vector3(30 * over, 0, 0), SpineTurn = new Vector3(18 * over, 0, 0),
                HeadTurn = new Vector3(-20 * over, 0, 0), HeadFollows = .5f,
            };
            recorder.Stand(posture, .08f);
            // The feet are drawn up unequally, the right one higher and forwards, the left one
            // lower and backwards, so that they do not move as a pair.
            posture.Right.Ankle += new Vector3(0, .34f * over, .1f * over);
            posture.Left.Ankle += new Vector3(0, .2f * over, -.2f * over);
            foreach (var limb in new[] { posture.Right, posture.Left })
                (limb.Arm, limb.Out, limb.Elbow) = (70 * over, 6, 30 * over);
            return posture;
        }),
        InPassing("Press", .65f, "0:0 .2:1 .34:1 .65:0", static (posture, share) =>
        {
            // Everything is multiplied by the share, so at 0 the trunk is as in standing and the
            // arm has 2, 9 and 14. At 1 the arm has 70, -4 and 24.
            posture.SpineTurn += new Vector3(7, 14, 0) * share;
            (posture.Left.Arm, posture.Left.Out, posture.Left.Elbow) = (2 + 68 * share, 9 - 13 * share, 14 + 10 * share);
        }),
        InPassing("PickUp", .7f, "0:0 .28:1 .36:1 .7:0", static (posture, share) =>
        {
            // The hips sink and go back while the trunk bends forwards, and the head is turned up
            // against the bend. The lowest point is held from .28 to .36 seconds.
            posture.Hips += new Vector3(0, -.36f, -.12f) * share;
            posture.HipsTurn += new Vector3(38, 0, 0) * share;
            posture.SpineTurn += new Vector3(28, 12, 0) * share;
            posture.HeadTurn += new Vector3(-14, 0, 0) * share;
            (posture.Left.Arm, posture.Left.Out, posture.Left.Elbow) = (2 + 72 * share, 9 - 9 * share, 14 - 8 * share);
        }),
    ];

    /// <summary>Records a movement of the left hand that is added to any other movement, since the right one may hold something.</summary>
    Clip InPassing(string name, float seconds, string shares, Action<Posture, float> move)
    {
        // The keys are read once, outside the function that is called for each moment.
        var share = Keys.Of(shares);
        return recorder.RecordDifference(name, seconds, time =>
        {
            // A move starts from standing, so whatever it changes at share 0 would stay in the
            // difference and disturb the movement below it.
            var posture = recorder.Standing();
            move(posture, share.Evaluate(time));
            return posture;
        });
    }
}
