namespace Engine.Animation;

/// <summary>
/// Moves hands, feet and hips of a person to their targets after each animation. It places the hips, then leans the back towards hands that
/// are out of reach, then bends the limbs. Parts without a target keep the animated pose.
/// </summary>
[RunOrder(LastOrder)]
public sealed class FullBodyIk : Behaviour
{
    /// <summary>Run order, after the behaviours that set the targets.</summary>
    internal const int LastOrder = 1000;

    const int Rounds = 3;
    const float FurthestLean = 50;

    public float Weight { get; set; } = 1;

    public BodyBones Bones => field ??= new BodyBones(Transform);

    public Effector Body { get; } = new();

    public Effector LeftHand { get; } = new();

    public Effector RightHand { get; } = new();

    public Effector LeftFoot { get; } = new();

    public Effector RightFoot { get; } = new();

    protected override void LateUpdate() => Solve();

    public void Solve()
    {
        if (Weight <= 0)
            return;
        MoveHips();
        for (var round = 0; round < Rounds; round++)
            Lean();
        Take(Bones.LeftArm, LeftHand);
        Take(Bones.RightArm, RightHand);
        Take(Bones.LeftLeg, LeftFoot);
        Take(Bones.RightLeg, RightFoot);
    }

    /// <summary>Moves the hips and keeps the feet where they were.</summary>
    void MoveHips()
    {
        if (Bones.Hips is not { } hips || Body.PositionWeight <= 0 && Body.RotationWeight <= 0)
            return;
        var (left, right) = (Bones.LeftLeg?.End.Position, Bones.RightLeg?.End.Position);
        hips.SetPose(
            Vector3.Lerp(hips.Position, Body.Place, Math.Clamp(Body.PositionWeight * Weight, 0, 1)),
            Quaternion.Slerp(hips.Rotation, Body.Turn, Math.Clamp(Body.RotationWeight * Weight, 0, 1)));
        if (left is { } leftFoot)
            Bones.LeftLeg!.Reach(leftFoot);
        if (right is { } rightFoot)
            Bones.RightLeg!.Reach(rightFoot);
    }

    void Lean()
    {
        if (Bones.Spine is not { } back)
            return;
        var turn = Pull(Bones.LeftArm, LeftHand, back) * Pull(Bones.RightArm, RightHand, back);
        if (turn.W > 0.99999f)
            return;
        back.Rotation = Quaternion.Normalize(Turns.Share(turn, 0.5f) * back.Rotation);
        if (Bones.Chest is { } chest)
            chest.Rotation = Quaternion.Normalize(Turns.Share(turn, 0.5f) * chest.Rotation);
    }

    /// <summary>Returns the rotation of the back that brings the shoulder within an arm's length of the hand's target.</summary>
    Quaternion Pull(Limb? arm, Effector hand, Transform back)
    {
        if (arm == null || hand.PositionWeight <= 0)
            return Quaternion.Identity;
        var shoulder = arm.Upper.Position;
        var way = hand.Place - shoulder;
        var missing = way.Length() - arm.Length;
        if (missing <= 0)
            return Quaternion.Identity;
        var turn = Turns.Between(shoulder - back.Position, shoulder + Vector3.Normalize(way) * missing - back.Position);
        var angle = 2 * MathF.Acos(Math.Clamp(turn.W, -1, 1)) * Angles.ToDegrees;
        return Turns.Share(turn, hand.PositionWeight * Weight * Math.Min(1, FurthestLean / Rounds / Math.Max(angle, 0.001f)));
    }

    void Take(Limb? limb, Effector effector)
    {
        if (limb == null)
            return;
        limb.Reach(effector.Place, effector.PositionWeight * Weight);
        if (effector.RotationWeight > 0)
            limb.End.Rotation = Quaternion.Slerp(limb.End.Rotation, effector.Turn, Math.Clamp(effector.RotationWeight * Weight, 0, 1));
    }
}
