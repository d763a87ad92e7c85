/*
 * Builds the clips for sitting on, mounting and dismounting a two-wheeler. Riding is the seated
 * posture and Beside the one next to the saddle; Mount and Dismount chain changed copies of them
 * as keys in seconds. X is 0 on the saddle and negative on the side where the person gets on, so
 * the right leg is the one that swings over. Hands, given for the right side, are mirrored by a
 * sign.
 */
namespace People.Moves;

/// <summary>
/// Mounting a two-wheeler: the person takes the handlebar, puts one foot beside the vehicle, and swings the other leg over the back.
/// </summary>
partial class Boarding
{
    /// <summary>Place of the right grip that a driver holds.</summary>
    static readonly Vector3 grip = new(.34f, 1.02f, .52f);

    /// <summary>Place at the driver's waist that a passenger holds.</summary>
    static readonly Vector3 waist = new(.17f, 1.02f, .24f);

    /// <summary>
    /// Makes three clips for one seat. The name joins kind, height and place, as in "Enter" +
    /// height + "Driver".
    /// </summary>
    IEnumerable<Clip> Astride(string height, bool drives)
    {
        var place = height + (drives ? "Driver" : "Behind");
        // The sitting loop starts and ends in the same posture, so it repeats without a jump. On
        // entering, the offset fades from the entry point to zero and the turn from that at the
        // door to none, so the clip ends exactly on the seat.
        return
        [
            recorder.Record("Sit" + place, new Sequence((0, Riding(drives)), (1.7f, With(Riding(drives), posture =>
            {
                posture.SpineTurn.X -= 1.6f;
                posture.HeadTurn.X += 1.2f;
            })), (3.4f, Riding(drives))), isLooping: true),
            recorder.Record("Enter" + place, Mount(drives), share => (Vector3.Lerp(seat.Entry, default, share),
                Quaternion.Normalize(Quaternion.Lerp(atTheDoor, Quaternion.Identity, share)))),
            recorder.Record("Exit" + place, Dismount(drives), share => (Out(share), Quaternion.Identity), carries: true),
        ];
    }

    Posture Riding(bool drives)
    {
        // Hips are an offset from standing, hence the height of sitting minus that of the hips.
        // For a driver the head tilts back by 14 degrees, as much as the spine leans forward.
        var posture = new Posture
        {
            Hips = new Vector3(0, Sitting - HipsHeight, 0), HipsTurn = new Vector3(drives ? 10 : 4, 0, 0),
            SpineTurn = new Vector3(drives ? 14 : 4, 0, 0), HeadTurn = new Vector3(drives ? -14 : -4, 0, 0), HeadFollows = .25f,
        };
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
        {
            // The height of the sole is asked for by side, since the two feet may differ.
            limb.Ankle = new Vector3(sign * .21f, seat.Floor + Sole(sign > 0), .16f);
            (limb.FootPitch, limb.FootYaw) = (8, sign * 10);
            limb.Wrist = (drives ? grip : waist) * new Vector3(sign, 1, 1);
            limb.Fingers = drives ? 66 : 34;
        }
        return posture;
    }

    /// <summary>Returns the posture beside the saddle, with one foot on the ground and both hands in their final place.</summary>
    Posture Beside(bool drives, float x, float lean) => With(Standing(new Vector3(x, 0, -.02f), 12), posture =>
    {
        (posture.HipsTurn, posture.SpineTurn) = (new Vector3(lean, 12, 0), new Vector3(lean, 4, 0));
        // The left foot stays on this spot while x changes between keys, so the body moves over a
        // planted foot.
        Put(posture.Left, new Vector3(-.38f, 0, .04f), 8);
        foreach (var (limb, sign) in new[] { (posture.Right, 1), (posture.Left, -1) })
        {
            limb.Wrist = (drives ? grip : waist) * new Vector3(sign, 1, 1);
            limb.Fingers = 50;
        }
    });

    /// <summary>
    /// The body comes closer at -.46, -.34 and -.20 while the right foot rises behind the seat, .10
    /// above the cushion, and comes down at .32 on the far side. Only then do the hips reach the
    /// saddle, and the left foot leaves the ground last.
    /// </summary>
    Sequence Mount(bool drives) => new(
        (0, Standing(seat.Entry, 90)),
        (.28f, With(Beside(drives, -.46f, 8), posture => Put(posture.Right, new Vector3(-.30f, .04f, -.18f), 14, 10))),
        (.52f, With(Beside(drives, -.34f, 20), posture =>
        {
            // Replaces the hips' turn that Beside has set; the roll of 16 degrees helps the leg
            // over. The spine keeps its lean of 20.
            posture.HipsTurn = new Vector3(24, 6, 16);
            Put(posture.Right, new Vector3(-.10f, seat.Cushion + .10f, -.62f), 0, 50);
        })),
        (.72f, With(Beside(drives, -.20f, 14), posture =>
        {
            posture.HipsTurn = new Vector3(16, 0, 8);
            Put(posture.Right, new Vector3(.32f, seat.Cushion - .18f, -.34f), 0, 36);
        })),
        (.94f, With(Riding(drives), posture =>
        {
            posture.Hips = Hips(-.03f, Sitting + .01f, 0);
            Put(posture.Left, new Vector3(-.32f, .02f, .08f), -6, 8);
        })),
        (1.15f, Riding(drives)));

    /// <summary>
    /// Runs the way of Mount backwards: the left foot goes down first, then the right leg returns
    /// over the back. The keys have their own times and slightly different places, so a change to
    /// one sequence doesn't carry over to the other.
    /// </summary>
    Sequence Dismount(bool drives) => new(
        (0, Riding(drives)),
        (.22f, With(Riding(drives), posture =>
        {
            posture.Hips = Hips(-.04f, Sitting + .02f, 0);
            Put(posture.Left, new Vector3(-.34f, .01f, .06f), -6, 8);
        })),
        (.46f, With(Beside(drives, -.20f, 14), posture =>
        {
            posture.HipsTurn = new Vector3(16, 0, 8);
            Put(posture.Right, new Vector3(.30f, seat.Cushion - .16f, -.36f), 0, 36);
        })),
        (.66f, With(Beside(drives, -.34f, 20), posture =>
        {
            posture.HipsTurn = new Vector3(24, 6, 16);
            Put(posture.Right, new Vector3(-.10f, seat.Cushion + .10f, -.60f), 0, 50);
        })),
        (.92f, With(Standing(new Vector3(-.56f, 0, -.03f), 0), posture =>
        {
            Put(posture.Left, new Vector3(-.42f, 0, .04f), -4);
            Put(posture.Right, new Vector3(-.52f, .08f, -.20f), 0, 24);
            // The right hand moves to the near, left grip, or the near side of the waist, because
            // the body now stands on that side.
            posture.Right.Wrist = (drives ? grip : waist) * new Vector3(-1, 1, 1);
        })),
        (1.28f, Standing(seat.Entry, 0)));
}
