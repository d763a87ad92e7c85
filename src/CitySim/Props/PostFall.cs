using Engine.Physics;

namespace CitySim.Props;

/// <summary>
/// A post that tips over about its foot. It falls to one of two sides, so that it lies in the same place for every player, although
/// each sees the vehicle that hits it a little differently.
/// </summary>
sealed class PostFall
{
    /// <summary>Height in metres above which an object tips over like a post. Lower objects are thrown by the physics.</summary>
    const float Height = 2;

    /// <summary>A post falls to its first side, unless more than this share of the vehicle's speed points to the second side.</summary>
    const float SecondSide = 0.4f;

    const float Gravity = 9.81f;

    static readonly int grounds = Layers.Mask("Grounds", "Bridges");

    readonly float height, width;
    readonly Vector3 side;
    Prop prop;
    Vector3 axis;
    float angle, speed, end;

    PostFall(PropKind kind)
    {
        var reach = Vector3.Zero;
        foreach (var solid in kind.Solids)
            reach = Vector3.Max(reach, Vector3.Abs(solid.Center) + solid.Size / 2);
        // The post falls at a right angle to its arm, because it couldn't lie flat on the arm.
        side = reach.X > reach.Z ? Vector3.UnitZ : Vector3.UnitX;
        (height, width) = (reach.Y, MathF.Min(reach.X, reach.Z));
    }

    /// <summary>Pose at which the post is drawn.</summary>
    internal Transform Transform { get; } = new SceneObject("Falling post").Transform;

    /// <summary>Returns null if objects of this kind don't fall as posts.</summary>
    internal static PostFall? Of(PropKind kind) => kind.Solids is [{ Size.Y: > Height }, ..] ? new PostFall(kind) : null;

    /// <summary>
    /// Starts the fall. <paramref name="blow"/> is the vehicle's velocity in metres per second, or any direction away from a standing
    /// vehicle.
    /// </summary>
    internal void Begin(in Prop prop, Vector3 blow)
    {
        this.prop = prop;
        var way = Vector3.Transform(side, prop.Rotation);
        if (Vector3.Dot(way, blow) < -SecondSide * blow.Length())
            way = -way;
        axis = Vector3.Cross(Vector3.UnitY, way);
        angle = 0;
        speed = Math.Clamp(blow.Length() / height, 0.5f, 2.5f);
        var above = prop.Position + way * height + new Vector3(0, height, 0);
        var slope = PhysicsWorld.Ray(above, -Vector3.UnitY, out var ground, height * 2, grounds)
            ? prop.Position.Y - ground.Point.Y : 0;
        end = MathF.PI / 2 + MathF.Atan2(slope - width, height);
        Transform.SetPose(prop.Position, prop.Rotation);
    }

    internal void Go(float seconds)
    {
        if (angle >= end)
            return;
        speed += 1.5f * Gravity / height * MathF.Sin(angle) * seconds;
        angle = MathF.Min(angle + speed * seconds, end);
        Transform.SetPose(prop.Position, Quaternion.CreateFromAxisAngle(axis, angle) * prop.Rotation);
    }

    internal void Destroy() => Transform.Object.Alive()?.Destroy();
}
