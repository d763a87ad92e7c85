using Engine.Physics;

namespace Engine.Animation;

/// Gets a person who is low already under what is lower still: his knees give some of it, his back the rest.
sealed class Stoop
{
    /// Metres. Who is taller stands upright, and then there is room above him.
    const float Upright = 1.55f;

    /// From the head's joint to the top of the hair, and what that keeps from the ceiling.
    const float Crown = 0.28f, Gap = 0.05f;

    /// Where a ball of this size goes, his head does, also a step further on.
    const float Radius = 0.3f;

    const float LowestStart = 0.45f, LowestHips = 0.36f, KneesShare = 0.55f, Speed = 20;

    /// Metres by which his head is too high.
    float missing;

    /// Returns how far his hips sink.
    internal float Measure(BodyBones bones, Vector3 root, int layers, float weight)
    {
        var goal = bones.Head is { } head && weight > 0 ? Missing(head.Position, root, layers) : 0;
        missing = goal + (missing - goal) * MathF.Exp(-Speed * Time.Delta);
        return missing < 0.001f ? 0 : Math.Clamp(bones.Hips!.Position.Y - root.Y - LowestHips, 0, missing * KneesShare);
    }

    /// Leans the back as far as that hasn't helped. He still looks ahead.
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
