namespace Engine.Animation;

/// <summary>Position and rotation that a part of the body shall reach. If <see cref="Target"/> is set, it replaces both.</summary>
public sealed class Effector
{
    public Transform? Target { get; set; }

    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    /// <summary>Weight from 0 to 1; 0 leaves the part to the animation.</summary>
    public float PositionWeight { get; set; }

    public float RotationWeight { get; set; }

    internal Vector3 Place => Target.Alive()?.Position ?? Position;

    internal Quaternion Turn => Target.Alive()?.Rotation ?? Rotation;
}
