using Engine.Animation;

namespace Veyra.World.Combat;

/// <summary>Bends the upper body of a character for a moment after a hit. The legs aren't affected.</summary>
public sealed class FlinchComp : Comp
{
    /// <summary>Duration of the movement in seconds.</summary>
    const float Length = 0.22f;

    /// <summary>Maximum bend of the back in degrees.</summary>
    const float Bend = 14;

    Vector3 axis;
    float left;

    /// <summary>
    /// Shows the reaction to a bullet or explosion. NPCs also cry out; unarmed ones don't have this component and stagger instead.
    /// </summary>
    public static void Show(Controller struck, Vector3 direction, BodyPartType part)
    {
        if (struck is MonsterController { DialogueComp: { } voice })
            voice.Cry();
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

    /// <summary>Applies the bend to the spine. Called once per frame after the animation.</summary>
    internal void Apply(BodyBones bones)
    {
        if (left <= 0)
            return;
        left -= Time.Delta;
        if (axis.LengthSquared() < 1e-6f || bones.Spine is not { } spine)
            return;
        var share = MathF.Sin(MathF.PI * Math.Clamp(left / Length, 0, 1));
        var bend = System.Numerics.Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), Bend * share * Angles.ToRadians);
        spine.Rotation = bend * spine.Rotation;
    }

    protected override void OnClear() => left = 0;
}
