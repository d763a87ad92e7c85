namespace Engine.Animation;

/// <summary>
/// Moves the hand of one arm to a target each time that <see cref="Solve"/> is called, after the animation and before drawing.
/// </summary>
public sealed class ArmIk : Component
{
    /// <summary>Share of the arm's rotation that the shoulder takes over.</summary>
    const float ShoulderShare = 0.25f;

    BodyBones? bones;

    public bool IsLeft { get; set; }

    public Transform? Target { get; set; }

    public float PositionWeight { get; set; } = 1;

    public float RotationWeight { get; set; } = 1;

    /// <summary>Weight from 0 to 1 with which the shoulder follows the arm up, down, forwards and backwards.</summary>
    public float ShoulderRotationWeight { get; set; } = 1;

    /// <summary>Weight from 0 to 1 with which the shoulder rolls with the arm.</summary>
    public float ShoulderTwistWeight { get; set; } = 1;

    public void Solve()
    {
        bones ??= new BodyBones((Object.GetInParents<LayerPlayer>() ?? (Component)this).Transform);
        if (Target.Alive() is not { } target || (IsLeft ? bones.LeftArm : bones.RightArm) is not { } arm)
            return;
        if ((IsLeft ? bones.LeftClavicle : bones.RightClavicle) is { } shoulder)
            Follow(shoulder, arm, target.Position);
        arm.Reach(target.Position, PositionWeight);
        arm.End.Rotation = Quaternion.Slerp(arm.End.Rotation, target.Rotation, Math.Clamp(RotationWeight, 0, 1));
    }

    void Follow(Transform shoulder, Limb arm, Vector3 place)
    {
        var turn = Turns.Between(arm.End.Position - arm.Upper.Position, place - arm.Upper.Position);
        var axis = Vector3.Normalize(arm.Upper.Position - shoulder.Position);
        var roll = Quaternion.Normalize(new Quaternion(axis * Vector3.Dot(new Vector3(turn.X, turn.Y, turn.Z), axis), turn.W));
        if (!float.IsFinite(roll.W))
            return;
        var swing = turn * Quaternion.Conjugate(roll);
        shoulder.Rotation = Quaternion.Normalize(
            Turns.Share(swing, ShoulderShare * ShoulderRotationWeight * PositionWeight)
            * Turns.Share(roll, ShoulderShare * ShoulderTwistWeight * PositionWeight) * shoulder.Rotation);
    }
}
