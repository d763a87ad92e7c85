/*
 * Turns a phase of a walking or running cycle into a posture, using a set of numbers for each
 * gait. At derives hips, spine and arms from sines of the phase, while PlaceFoot has each foot
 * either stand, moving back under the body at the gait's speed, or swing forwards. Both cases end
 * in Put, which makes the ankle position that Puppet's legs reach for. Footwork plans its own
 * places and calls SwingAt and Put directly.
 */
namespace People.Moves;

/// <summary>
/// A way of walking or running. The cycle starts when the right heel lands; the left foot follows half a cycle later. <c>Speed</c> is in
/// metres a second, <c>Cycle</c> in seconds, and <c>OnGround</c> is the share of the cycle for which a foot stands.
/// </summary>
sealed record Gait(string Name, float Speed, float Cycle, float OnGround)
{
    internal float FootZ, HipsY, Bob, LowestAt;
    /// <summary>
    /// Height of the swing in metres, then the exponents that shape its rise and fall; the foot is
    /// highest at LiftA / (LiftA + LiftB) of the swing, .4 for Walk.
    /// </summary>
    internal float Lift, LiftA, LiftB;
    /// <summary>
    /// Angles are in degrees. FlatFrom and FlatTo are shares of the whole cycle, like OnGround, not
    /// of the time on the ground.
    /// </summary>
    internal float ToesUp, HeelUp, FlatFrom, FlatTo;
    internal float HipsYaw, HipsRoll, Sway, ChestYaw;
    internal float FeetApart, ArmsOut;
    internal float Lean, ArmSwing, ArmMiddle, Elbow, ElbowMore;

    internal static readonly Gait Walk = new("Walk", 1.4f, 1.04f, .60f)
    {
        FootZ = -.065f, HipsY = -.026f, Bob = .014f, LowestAt = .10f, Lift = .05f, LiftA = 1.2f, LiftB = 1.8f, ToesUp = 18, HeelUp = 52,
        FlatFrom = .16f, FlatTo = .52f,
        HipsYaw = 6, HipsRoll = 4, Sway = .018f, ChestYaw = 11, FeetApart = 0, ArmsOut = 7, Lean = 2, ArmSwing = 24, ArmMiddle = 2,
        Elbow = 18, ElbowMore = 14,
    };

    /// <summary>
    /// With OnGround below .5 both feet are in the air twice a cycle, here from .36 to .5 and from
    /// .86 to 1.
    /// </summary>
    internal static readonly Gait Jog = new("Jog", 3.0f, .74f, .36f)
    {
        FootZ = -.03f, HipsY = -.075f, Bob = .030f, LowestAt = .18f, Lift = .16f, LiftA = 1.1f, LiftB = 1.7f, ToesUp = 8, HeelUp = 58,
        FlatFrom = .14f, FlatTo = .22f,
        HipsYaw = 8, HipsRoll = 4, Sway = .010f, ChestYaw = 17, FeetApart = -.015f, ArmsOut = 12, Lean = 7, ArmSwing = 32, ArmMiddle = -4,
        Elbow = 72, ElbowMore = 22,
    };

    internal static readonly Gait Run = new("Run", 4.0f, .70f, .32f)
    {
        FootZ = -.08f, HipsY = -.085f, Bob = .036f, LowestAt = .16f, Lift = .25f, LiftA = 1.1f, LiftB = 1.6f, ToesUp = 8, HeelUp = 62,
        FlatFrom = .14f, FlatTo = .18f,
        HipsYaw = 10, HipsRoll = 4, Sway = .008f, ChestYaw = 21, FeetApart = -.025f, ArmsOut = 12, Lean = 11, ArmSwing = 42, ArmMiddle = -5,
        Elbow = 78, ElbowMore = 26,
    };

    /// <summary>
    /// The negative ToesUp makes the foot land with its toes 6 degrees down, so Put turns it on the
    /// ball instead of the heel.
    /// </summary>
    internal static readonly Gait Sprint = new("Sprint", 6.5f, .52f, .25f)
    {
        FootZ = -.07f, HipsY = -.095f, Bob = .030f, LowestAt = .125f, Lift = .36f, LiftA = 1.1f, LiftB = 1.45f, ToesUp = -6, HeelUp = 64,
        FlatFrom = .05f, FlatTo = .12f,
        HipsYaw = 12, HipsRoll = 4, Sway = .005f, ChestYaw = 25, FeetApart = -.035f, ArmsOut = 12, Lean = 19, ArmSwing = 60, ArmMiddle = 2,
        Elbow = 74, ElbowMore = 34,
    };

    internal static readonly Gait Crouch = new("CrouchWalk", 1.5f, .92f, .60f)
    {
        FootZ = 0, HipsY = -.27f, Bob = .012f, LowestAt = .10f, Lift = .08f, LiftA = 1.2f, LiftB = 1.8f, ToesUp = 10, HeelUp = 40,
        FlatFrom = .16f, FlatTo = .58f,
        HipsYaw = 9, HipsRoll = 3, Sway = .02f, ChestYaw = 12, FeetApart = .030f, ArmsOut = 20, Lean = 30, ArmSwing = 20, ArmMiddle = 26,
        Elbow = 66, ElbowMore = 14,
    };

    /// <summary>
    /// Has to follow the gaits, since static fields are initialised in the order of the text;
    /// further up it would hold nulls.
    /// </summary>
    internal static readonly Gait[] All = [Walk, Jog, Run, Sprint, Crouch];

    internal Posture At(float phase, Puppet puppet, bool isWoman)
    {
        var (sin, cos) = MathF.SinCos(phase * MathF.Tau);
        var yaw = HipsYaw * (isWoman ? 1.25f : 1);
        var roll = HipsRoll * (isWoman ? 1.55f : 1);
        // The hips sink twice a cycle, at LowestAt and half a cycle later: for Walk to -.040 m at
        // .10 and .60. The spine takes back the yaw and roll of the hips, so the chest stays level
        // and turns against them by half of ChestYaw.
        var posture = new Posture
        {
            Hips = new Vector3(Sway * sin, HipsY - Bob * MathF.Cos(4 * MathF.PI * (phase - LowestAt)), 0),
            HipsTurn = new Vector3(Lean * .35f, -yaw * cos, roll * sin),
            SpineTurn = new Vector3(Lean * .65f, (ChestYaw * .5f + yaw) * cos, -roll * sin),
        };
        PlaceFoot(posture.Right, phase, true, puppet, isWoman);
        PlaceFoot(posture.Left, phase + .5f, false, puppet, isWoman);
        SwingArm(posture.Right, -1);
        SwingArm(posture.Left, 1);
        return posture;

        void SwingArm(Posture.Limb limb, int sign)
        {
            // Each arm swings against the leg on its side: near phase 0, when the right heel
            // lands, Walk has the right arm at 2 - 24 = -22 degrees and the left at 26. The elbow
            // follows slightly later.
            limb.Arm = ArmMiddle + sign * ArmSwing * MathF.Cos((phase - .04f) * MathF.Tau);
            limb.Elbow = Elbow + ElbowMore * sign * MathF.Cos((phase - .095f) * MathF.Tau);
            limb.Out = ArmsOut;
        }
    }

    void PlaceFoot(Posture.Limb limb, float phase, bool isRight, Puppet puppet, bool isWoman)
    {
        // Wraps the phase into 0 to 1, so the left foot's 1.2 becomes .2.
        phase -= MathF.Floor(phase);
        var half = Speed * Cycle * OnGround / 2;
        // On the ground z falls evenly from half to -half, which cancels the body's movement at
        // Speed.
        var (z, lift, pitch) = phase < OnGround ? (half * (1 - 2 * phase / OnGround), 0f, StandingPitch(phase))
            : Swing((phase - OnGround) / (1 - OnGround), half);
        Put(limb, isRight, FootZ + z, lift, pitch, phase < OnGround, puppet, isWoman);
    }

    /// <summary>
    /// Distance in metres from the body to the place where a foot lands, forwards. <see cref="Leaving"/> is the place where it leaves the
    /// ground.
    /// </summary>
    internal float Landing => FootZ + Speed * Cycle * OnGround / 2;

    internal float Leaving => FootZ - Speed * Cycle * OnGround / 2;

    internal void Put(Posture.Limb limb, bool isRight, float z, float lift, float pitch, bool stands, Puppet puppet, bool isWoman)
    {
        const float outwards = 7;
        var sign = isRight ? 1 : -1;
        var rest = puppet.AnkleAtRest(isRight);
        // With its toes up, the foot turns on its heel; with its heel up, on the ball.
        var facing = Angles.ToRotation(new Vector3(0, sign * outwards, 0));
        // The pivot is relative to the floor below the ankle. Turning the ankle about it keeps
        // heel or ball in place while the ankle rises.
        var pivot = pitch < 0 ? new Vector3(0, 0, -.06f) : new Vector3(0, .025f, puppet.ToeWay);
        var turned = Vector3.Transform(Vector3.Transform(new Vector3(0, rest.Y, 0) - pivot, Angles.ToRotation(new Vector3(pitch, 0, 0)))
            + pivot, facing);
        limb.Ankle = new Vector3(rest.X + sign * (FeetApart - (isWoman ? .012f : 0)), lift, z) + turned;
        limb.FootPitch = pitch;
        limb.FootYaw = sign * outwards;
        // On the ground the toes bend back by the full pitch and so stay flat; in the air only by
        // a quarter.
        limb.ToesPitch = stands ? -MathF.Max(pitch, 0) : -MathF.Max(pitch, 0) * .25f;
    }

    /// <summary>Returns height and pitch of a foot in a swing of this size.</summary>
    internal (float Lift, float Pitch) SwingAt(float share, float size)
    {
        // A half of 0 will do, because it affects only z, which is dropped here.
        var (_, lift, pitch) = Swing(share, 0);
        return (lift * size, pitch * size);
    }

    float StandingPitch(float phase)
    {
        // Pitch goes from -ToesUp at landing to 0 at FlatFrom, stays flat until FlatTo, then rises
        // to HeelUp. Walk has -9 degrees at phase .08.
        if (phase < FlatFrom)
            return -ToesUp * (1 - Smooth(phase / FlatFrom));
        return phase > FlatTo && FlatTo < OnGround ? HeelUp * MathF.Pow((phase - FlatTo) / (OnGround - FlatTo), 1.7f) : 0;
    }

    /// <summary>Returns the path of a foot from push-off to landing. At both ends it has the speed of the ground.</summary>
    (float Z, float Lift, float Pitch) Swing(float share, float half)
    {
        // Ground speed in metres per whole swing, as the curve below runs over share and not over
        // seconds.
        var speed = -Speed * Cycle * (1 - OnGround);
        var (t2, t3) = (share * share, share * share * share);
        // Cubic Hermite curve from -half to half with this speed at both ends, so the foot doesn't
        // jerk at push-off or landing.
        var z = (2 * t3 - 3 * t2 + 1) * -half + (t3 - 2 * t2 + share) * speed + (3 * t2 - 2 * t3) * half + (t3 - t2) * speed;
        var top = LiftA / (LiftA + LiftB);
        // Dividing by the product's value at its peak makes the greatest height exactly Lift.
        var lift = Lift * MathF.Pow(share, LiftA) * MathF.Pow(1 - share, LiftB) / (MathF.Pow(top, LiftA) * MathF.Pow(1 - top, LiftB));
        // Start and end of the pitch match StandingPitch at push-off and landing, so the foot
        // doesn't snap between the two.
        var start = FlatTo < OnGround ? HeelUp : 0;
        return (z, lift, new Curve([new(0, start), new(.14f, start * 1.06f), new(.62f, 0), new(1, -ToesUp)],
            isSmooth: true).Evaluate(share));
    }

    static float Smooth(float share) => share * share * (3 - 2 * share);
}
