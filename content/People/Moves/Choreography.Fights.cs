/*
 * Makes clips of standing and of walking in four directions with one shared pose of the arms, and
 * two of throwing. AtTheReady puts that pose on the postures that come from recorder.Standing and
 * recorder.Strafe.
 */
namespace People.Moves;

/// <summary>
/// Standing and walking with a gun at the ready. The body faces the target, whichever way the legs go. The game moves the arms to the gun.
/// </summary>
partial class Choreography
{
    /// <summary>
    /// Values not set here come from Gait.Jog, so a change there can reach this gait too.
    /// </summary>
    static readonly Gait atTheReady = Gait.Jog with
    {
        Name = "Gun", Speed = 2.6f, Cycle = .78f, OnGround = .44f, Lift = .10f, HipsYaw = 4, ChestYaw = 4, HipsRoll = 2, ArmSwing = 6,
        Lean = 5, HipsY = -.09f,
        Bob = .02f, FlatTo = .30f,
    };

    IEnumerable<Clip> Fights() =>
    [
        recorder.Record("GunIdle", 3.2f, time =>
        {
            // One full wave in 3.2 closes the loop; the hips sink by .003 as the spine bends .8
            // degrees further.
            var breath = MathF.Sin(time / 3.2f * MathF.Tau);
            var posture = recorder.Standing();
            recorder.Stand(posture, .05f, -.11f);
            posture.Hips = new Vector3(0, -.05f - .003f * breath, 0);
            posture.SpineTurn = new Vector3(4 + .8f * breath, 0, 0);
            return AtTheReady(posture);
        }, isLooping: true),
        WithHand("ThrowReady", 1.2f, "0:148 .6:151 1.2:148", "0:96 .6:93 1.2:96", "0:24", isLooping: true),
        WithHand("ThrowAhead", .55f, "0:150 .08:164 .24:58 .38:22 .55:2", "0:96 .08:100 .2:12 .55:14", "0:24 .24:4 .55:9"),
        .. new[] { ("GunAhead", 0f), ("GunRight", 90f), ("GunBack", 180f), ("GunLeft", -90f) }
            .Select(way => recorder.Strafe(way.Item1, atTheReady, way.Item2, static (posture, _) => AtTheReady(posture))),
    ];

    /// <summary>
    /// Changes the given posture itself and returns it, replacing the angles its arms had before.
    /// </summary>
    static Posture AtTheReady(Posture posture)
    {
        foreach (var limb in new[] { posture.Right, posture.Left })
            (limb.Arm, limb.Elbow, limb.Out) = (28, 70, 8);
        return posture;
    }
}
