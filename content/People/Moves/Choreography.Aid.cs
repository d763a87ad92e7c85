/*
 * Computes two clips as functions of time instead of from key postures. Die reads a track of keys
 * for each angle or distance, while Revive takes its motion from a single wave. In both,
 * recorder.Stand comes after the hips are set and before the legs are changed, because the changes
 * add to the ankles.
 */
namespace People.Moves;

/// <summary>The movements of dying and of first aid.</summary>
sealed partial class Choreography
{
    /// <summary>The knees give way, and the person sits down hard and falls on the back.</summary>
    Clip Die()
    {
        const float length = 1.5f;
        // Each key is a time and a value, and the tracks end with the clip at 1.5. The hips sink
        // by .88, and the pitch swings past lying flat to -92, then to -86 and -88, like a bounce
        // on the ground.
        var height = Keys.Of("0:-.012 .25:-.16 .55:-.62 .7:-.80 .95:-.88 1.5:-.88");
        var back = Keys.Of("0:0 .25:-.05 .7:-.35 1.5:-.42");
        var pitch = Keys.Of("0:0 .25:14 .55:-8 .8:-52 1.05:-92 1.2:-86 1.5:-88");
        var spine = Keys.Of("0:0 .25:22 .6:30 .95:8 1.1:-4 1.5:0");
        var head = Keys.Of("0:0 .3:18 .8:24 1.08:-10 1.25:0 1.5:0");
        var arm = Keys.Of("0:2 .3:26 .7:-30 1.05:18 1.5:8");
        var aside = Keys.Of("0:9 .3:18 .7:34 1.05:56 1.5:48");
        var elbow = Keys.Of("0:14 .3:44 .7:20 1.1:30 1.5:26");
        var feet = Keys.Of("0:0 .55:.06 .8:.28 1.1:.42 1.5:.44");
        var toes = Keys.Of("0:0 .7:-6 1.1:-52 1.5:-58");
        return recorder.Record("Die", length, time =>
        {
            var posture = new Posture
            {
                Hips = new Vector3(0, height.Evaluate(time), back.Evaluate(time)), HipsTurn = new Vector3(pitch.Evaluate(time), 0, 0),
                SpineTurn = new Vector3(spine.Evaluate(time), 0, 0), HeadFollows = .7f,
                HeadTurn = new Vector3(head.Evaluate(time), 22 * time / length, 0),
            };
            recorder.Stand(posture, .07f);
            foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
            {
                // One leg stays slightly bent.
                limb.Ankle += new Vector3(0, 0, feet.Evaluate(time) * (sign > 0 ? 1 : .62f));
                limb.FootPitch = toes.Evaluate(time) * (sign > 0 ? 1 : .2f);
                limb.Arm = arm.Evaluate(time);
                limb.Elbow = elbow.Evaluate(time);
                // The sign makes the arms uneven: at the end the right one is at 38 and the left
                // one at 58.
                limb.Out = aside.Evaluate(time) - 10 * sign;
            }
            return posture;
        });
    }

    /// <summary>First aid, on one knee, with both hands on somebody who lies in front.</summary>
    Clip Revive() => recorder.Record("Revive", 1.2f, time =>
    {
        // Squaring makes the press short and the release long: it is .25 at the start, 1 at .3 and
        // 0 at .9. One wave fits into 1.2, so the loop closes.
        var press = MathF.Pow(MathF.Sin(time / 1.2f * MathF.PI * 2) * .5f + .5f, 2);
        var posture = new Posture { Hips = new Vector3(0, -.47f - .02f * press, 0), HipsTurn = new Vector3(34 + 5 * press, 0, 0),
            SpineTurn = new Vector3(26 + 5 * press, 0, 0), HeadFollows = .6f };
        recorder.Stand(posture, .05f);
        posture.Right.Ankle += new Vector3(0, .03f, -.42f);
        posture.Right.FootPitch = 62;
        posture.Right.ToesPitch = -50;
        posture.Left.Ankle += new Vector3(0, 0, .2f);
        foreach (var limb in new[] { posture.Right, posture.Left })
        {
            limb.Arm = 58 - 4 * press;
            limb.Out = -9;
            limb.Elbow = 16 - 10 * press;
        }
        return posture;
    }, isLooping: true);
}
