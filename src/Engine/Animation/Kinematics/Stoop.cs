using Engine.Physics;

namespace Engine.Animation;

/// <summary>Bends a crouching person further under low ceilings. The knees take part of the missing height, the back the rest.</summary>
sealed class Stoop
{
    /// <summary>Height in metres above which a person stands upright. There is always enough room above such a person.</summary>
    const float Upright = 1.55f;

    /// <summary>Metres from the joint of the head to the top of the hair.</summary>
    const float Crown = 0.28f;

    /// <summary>Metres that stay free between the hair and the ceiling.</summary>
    const float Gap = 0.05f;

    /// <summary>
    /// Radius in metres of the sphere that looks for a ceiling. It is larger than the head, so that the person bends in time.
    /// </summary>
    const float Radius = 0.3f;

    /// <summary>Metres above the ground at which the search for a ceiling starts.</summary>
    const float LowestStart = 0.45f;

    /// <summary>Lowest height of the hips in metres.</summary>
    const float LowestHips = 0.36f;

    /// <summary>Share of the missing height that the knees take.</summary>
    const float KneesShare = 0.55f;

    /// <summary>Rate per second at which the person bends.</summary>
    const float Speed = 20;

    /// <summary>Metres by which the head is too high, smoothed over time.</summary>
    float missing;

    /// <summary>Measures the free height and returns how far the hips sink, in metres.</summary>
    internal float Measure(BodyBones bones, Vector3 root, int layers, float weight)
    {
        var goal = bones.Head is { } head && weight > 0 ? Missing(head.Position, root, layers) : 0;
        missing = goal + (missing - goal) * MathF.Exp(-Speed * Time.Delta);
        return missing < 0.001f ? 0 : Math.Clamp(bones.Hips!.Position.Y - root.Y - LowestHips, 0, missing * KneesShare);
    }

    /// <summary>
    /// Leans the back for the height that the knees don't take. The head turns back so that the person still looks ahead.
    /// </summary>
    internal void Bend(BodyBones bones, float sunk, Vector3 right)
    {
        if (missing - sunk < 0.001f || bones is not { Spine: { } spine, Head: { } head })
            return;
        var way = head.Position + Vector3.UnitY * Crown - spine.Position;
        var length = way.Length();
        var angle = MathF.Acos(Math.Clamp((way.Y - missing + sunk) / length, 0, 1)) - MathF.Acos(Math.Clamp(way.Y / length, -1, 1));
        spine.Rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(right, angle) * spine.Rotation);
        head.Rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(right, -0.7f * angle) * head.Rotation);
    }

    static float Missing(Vector3 head, Vector3 root, int layers)
    {
        var top = head.Y + Crown + Gap - root.Y;
        var way = top - LowestStart - Radius;
        return top < Upright && way > 0 && PhysicsWorld.SweepSphere(new Vector3(head.X, root.Y + LowestStart, head.Z), Radius,
            Vector3.UnitY, out var hit, way, layers, TriggerRule.Ignore)
            ? way - hit.Distance : 0;
    }
}
