namespace Engine.Animation;

/// <summary>
/// Turns chest, neck and head towards a point, within the limits of a neck. If the point is too far behind, the person looks straight
/// ahead.
/// </summary>
[RunOrder(FullBodyIk.LastOrder + 1)]
public sealed class LookAtIk : Behaviour
{
    /// <summary>Degrees to the side beyond which the person no longer looks at the point.</summary>
    const float Blind = 120;

    /// <summary>Rate per second at which the head follows.</summary>
    const float Speed = 6;

    BodyBones? bones;
    Vector2 turned;

    public Transform? Target { get; set; }

    /// <summary>The point in world space to look at if there is no <see cref="Target"/>.</summary>
    public Vector3 Point { get; set; }

    public float Weight { get; set; }

    /// <summary>Largest angles in degrees: X to each side, Y up and down.</summary>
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

    /// <summary>Returns the yaw and pitch towards the point in degrees, relative to the direction in which the body faces.</summary>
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
