using Engine.Animation;
using Engine.Physics;
using Part = Engine.Animation.RagdollColliderConfig.RagdollPart;

namespace Veyra.World.Combat;

/// <summary>
/// Tests whether a line hits a body in its current pose: head, trunk or limbs. It needs no colliders and only works when a bullet comes
/// near.
/// </summary>
public sealed class BodyShape : Component
{
    static readonly RagdollColliderConfig?[] figures = new RagdollColliderConfig?[2];

    static readonly (Part Part, string Bone, BodyPartType Kind)[] parts =
    [
        (Part.Head, "Head", BodyPartType.Head), (Part.Spine, "Spine", BodyPartType.Trunk), (Part.Pelvis, "Hips", BodyPartType.Trunk),
        (Part.LeftUpperArm, "LeftUpperArm", BodyPartType.ArmAndLeg), (Part.RightUpperArm, "RightUpperArm", BodyPartType.ArmAndLeg),
        (Part.LeftForearm, "LeftForearm", BodyPartType.ArmAndLeg), (Part.RightForearm, "RightForearm", BodyPartType.ArmAndLeg),
        (Part.LeftThigh, "LeftThigh", BodyPartType.ArmAndLeg), (Part.RightThigh, "RightThigh", BodyPartType.ArmAndLeg),
        (Part.LeftCalf, "LeftShin", BodyPartType.ArmAndLeg), (Part.RightCalf, "RightShin", BodyPartType.ArmAndLeg),
    ];

    readonly Transform?[] bones = new Transform?[parts.Length];

    /// <summary>Finds the part that the line hits first. <paramref name="share"/> is the position on the line, from 0 to 1.</summary>
    public bool Meets(Vector3 from, Vector3 way, float radius, out float share, out BodyPartType kind, out Transform? bone)
    {
        (share, kind, bone) = (float.PositiveInfinity, BodyPartType.Trunk, null);
        if (Figure() is not { } figure)
            return false;
        for (var i = 0; i < parts.Length; i++)
            if ((bones[i] = bones[i].Alive() ?? Transform.FindDeep(parts[i].Bone)) is { } at
                && figure.ragdollColliderConfigs.GetValueOrDefault(parts[i].Part) is { } shape
                && Meets(from, way, at, shape, radius) is { } met && met < share)
                (share, kind, bone) = (met, parts[i].Kind, at);
        return bone != null;
    }

    /// <summary>
    /// Returns the share of the line at which it meets the capsule, or null if it misses. Uses the closest points of the line and the
    /// capsule's axis.
    /// </summary>
    static float? Meets(Vector3 from, Vector3 way, Transform bone, RagdollColliderConfig.ColliderConfig shape, float radius)
    {
        var half = shape.colliderType == RagdollColliderConfig.ColliderType.Capsule ? Math.Max(shape.height / 2 - shape.radius, 0) : 0;
        var middle = bone.Position + Vector3.Transform(shape.center, bone.Rotation);
        var along = Vector3.Transform(Vector3.UnitY * half, bone.Rotation);
        var reach = shape.radius + radius;
        var start = from - (middle - along);
        var line = along * 2;
        var (a, e, b) = (way.LengthSquared(), line.LengthSquared(), Vector3.Dot(way, line));
        var (c, f) = (Vector3.Dot(way, start), Vector3.Dot(line, start));
        if (a < 1e-10f)
            return null;
        var s = e < 1e-8f ? -c / a : a * e - b * b is > 1e-10f and var apart ? (b * f - c * e) / apart : 0;
        var t = e < 1e-8f ? 0 : Math.Clamp((b * Math.Clamp(s, 0, 1) + f) / e, 0, 1);
        s = Math.Clamp((b * t - c) / a, 0, 1);
        var gap = (start + way * s - line * t).LengthSquared();
        if (gap > reach * reach)
            return null;
        return Math.Max(s - MathF.Sqrt((reach * reach - gap) / a), 0);
    }

    /// <summary>Returns the body shape for men or women.</summary>
    RagdollColliderConfig? Figure()
    {
        var isWoman = Get<BasePlayerController>()?.Data is { Gender: 2 };
        return figures[isWoman ? 1 : 0] ??= LoaderManager.LoadAssetSync<RagdollColliderConfig>(
            $"Config/CharacterCustomizeConfig/RagdollColliderData{(isWoman ? "_Female" : "")}.asset");
    }
}
