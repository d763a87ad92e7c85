namespace Engine.Animation;

/// Where a part of the body shall be. The target wins over the place.
public sealed class Effector
{
    public Transform? Target { get; set; }

    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    /// 0 leaves the part to the animation.
    public float PositionWeight { get; set; }

    public float RotationWeight { get; set; }

    internal Vector3 Place => Target.Alive()?.Position ?? Position;

    internal Quaternion Turn => Target.Alive()?.Rotation ?? Rotation;
}
