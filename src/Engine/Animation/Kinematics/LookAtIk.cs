namespace Engine.Animation;

/// Turns head, neck and chest to what somebody looks at, as far as a neck goes. Where he can't see it, he looks ahead again.
[RunOrder(FullBodyIk.LastOrder + 1)]
public sealed class LookAtIk : Behaviour
{
    const float Blind = 120;

    /// How soon the head follows; 1 over the seconds for most of the way.
    const float Speed = 6;

    BodyBones? bones;
    Vector2 turned;

    public Transform? Target { get; set; }

    /// Used without a target.
    public Vector3 Point { get; set; }

    public float Weight { get; set; }

    /// Degrees to each side, and up and down.
    public Vector2 Limits { get; set; } = new(75, 40);

    protected override void LateUpdate()
    {
        bones ??= new BodyBones(Transform);
        if (bones.Head is not { } head || Weight <= 0 && turned.LengthSquared() < 0.01f)
            return;
        turned += (Wanted(head) - turned) * (1 - MathF.Exp(-Speed * Time.Delta));
        Turn(bones.Chest, 0.2f);
        Turn(bones.Neck, 0.3f);
        Turn(head, 0.5f);
    }

    /// Yaw and pitch away from where the body faces.
    Vector2 Wanted(Transform head)
    {
        var way = Transform.DirectionToLocal((Target.Alive()?.Position ?? Point) - head.Position);
        if (Weight <= 0 || way.LengthSquared() < 1e-4f)
            return default;
        var yaw = MathF.Atan2(way.X, way.Z) * Angles.ToDegrees;
        var pitch = -MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length()) * Angles.ToDegrees;
        return MathF.Abs(yaw) > Blind ? default : Vector2.Clamp(new Vector2(yaw, pitch), -Limits, Limits) * Math.Min(Weight, 1);
    }

    void Turn(Transform? bone, float share)
    {
        if (bone == null)
            return;
        var yaw = Quaternion.CreateFromAxisAngle(Transform.Up, turned.X * share * Angles.ToRadians);
        var pitch = Quaternion.CreateFromAxisAngle(Vector3.Transform(Transform.Right, yaw), turned.Y * share * Angles.ToRadians);
        bone.Rotation = Quaternion.Normalize(pitch * yaw * bone.Rotation);
    }
}
