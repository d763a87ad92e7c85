namespace Veyra.World.Cameras;

/// <summary>
/// Settings of the camera for one state of the player. Lengths are in metres, angles in degrees. Speeds are rates per second.
/// </summary>
public sealed class CameraState
{
    public float Distance = 3.6f;

    /// <summary>Rate at which the camera follows its target.</summary>
    public float MovementSpeed = 14;

    /// <summary>Rate at which the camera follows right after a change of target.</summary>
    public float ChangeTargetSpeed = 6;

    public float CameraFieldOfView = 52;
    public float UpTargetOffset = 0.12f;
    public float RightTargetOffset = 0.28f;
    public float ForwardTargetOffset;
    public float RightCameraOffset;
    public float UpCameraOffset = 0.1f;
    public float ForwardCameraOffset;

    /// <summary>Degrees per pixel of mouse movement, before the player's own settings.</summary>
    public float RotationSensibility = 0.1f;
    public float VerticalRotationSensibility = 0.08f;
    public float MaxRotation = 65;
    public float MinRotation = -45;

    internal CameraState Clone() => (CameraState)MemberwiseClone();

    /// <summary>Changes all values towards those of another state by this share.</summary>
    internal void Approach(CameraState other, float share)
    {
        Distance = float.Lerp(Distance, other.Distance, share);
        MovementSpeed = float.Lerp(MovementSpeed, other.MovementSpeed, share);
        CameraFieldOfView = float.Lerp(CameraFieldOfView, other.CameraFieldOfView, share);
        UpTargetOffset = float.Lerp(UpTargetOffset, other.UpTargetOffset, share);
        RightTargetOffset = float.Lerp(RightTargetOffset, other.RightTargetOffset, share);
        ForwardTargetOffset = float.Lerp(ForwardTargetOffset, other.ForwardTargetOffset, share);
        RightCameraOffset = float.Lerp(RightCameraOffset, other.RightCameraOffset, share);
        UpCameraOffset = float.Lerp(UpCameraOffset, other.UpCameraOffset, share);
        ForwardCameraOffset = float.Lerp(ForwardCameraOffset, other.ForwardCameraOffset, share);
        MaxRotation = float.Lerp(MaxRotation, other.MaxRotation, share);
        MinRotation = float.Lerp(MinRotation, other.MinRotation, share);
        ChangeTargetSpeed = other.ChangeTargetSpeed;
        RotationSensibility = other.RotationSensibility;
        VerticalRotationSensibility = other.VerticalRotationSensibility;
    }
}
