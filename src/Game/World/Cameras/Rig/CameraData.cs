using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Cameras;

/// <summary>The pose of a camera that looks at a point near its target. Angles are in degrees, lengths in metres.</summary>
public sealed class CameraData
{
    public required Transform Target { get; set; }

    /// <summary>Distance from the point that the camera looks at.</summary>
    public float ArmLength { get; set; }

    /// <summary>True if the point's offset is relative to the camera's direction instead of the target's.</summary>
    public bool PivotOffsetInScreenSpace { get; set; }

    /// <summary>Offset of the point from the target.</summary>
    public Vector3 CameraPivotOffset { get; set; }

    public float XAxis { get; set; }

    public float YAxis { get; set; }

    public float ZAxis { get; set; }

    public float Fov { get; set; }

    public Quaternion Rotation => Angles.ToRotation(CameraMath.NormalizeAnglesTo360(new Vector3(XAxis, YAxis, ZAxis)));

    public Vector3 LookAtPoint => PivotOffsetInScreenSpace
        ? CameraMath.CalcPivotPosition(Target.Position, CameraPivotOffset, Forward, Vector3.UnitY) : Target.ToWorld(CameraPivotOffset);

    public Vector3 Position => LookAtPoint - Forward * ArmLength;

    Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
}
