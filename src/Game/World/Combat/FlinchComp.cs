using Engine.Animation;

namespace Veyra.World.Combat;

/// The upper body of somebody who is struck gives way for a moment. His legs go on.
public sealed class FlinchComp : Comp
{
    const float Length = 0.22f, Bend = 14;

    Vector3 axis;
    float left;

    /// Whoever has never held a gun staggers instead.
    public static void Show(Controller struck, Vector3 direction, BodyPartType part)
    {
        if (struck.GetComp<FlinchComp>() is { } own)
            own.Flinch(direction, part);
        else if (struck is MonsterController { FsmComp: { } states })
            states.Stagger(isSecond: false);
    }

    public void Flinch(Vector3 direction, BodyPartType part)
    {
        axis = Vector3.Cross(Vector3.UnitY, direction);
        left = part == BodyPartType.ArmAndLeg ? Length * 0.7f : Length;
    }

    /// On top of the pose, once after each animation.
    internal void Apply(BodyBones bones)
    {
        if (left <= 0)
            return;
        left -= Time.Delta;
        if (axis.LengthSquared() < 1e-6f || bones.Spine is not { } spine)
            return;
        var share = MathF.Sin(MathF.PI * Math.Clamp(left / Length, 0, 1));
        spine.Rotation = System.Numerics.Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), Bend * share * Angles.ToRadians) * spine.Rotation;
    }

    protected override void OnClear() => left = 0;
}
