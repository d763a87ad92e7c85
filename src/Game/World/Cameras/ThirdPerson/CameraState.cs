namespace Veyra.World.Cameras;

/// Where the camera is while the player is in one state. Metres, degrees, and speeds as shares of the way in a second.
public sealed class CameraState
{
    public float Distance = 3.6f;

    /// How closely it follows.
    public float MovementSpeed = 14;

    /// The same right after it was given somebody else to follow.
    public float ChangeTargetSpeed = 6;

    public float CameraFieldOfView = 52;
    public float UpTargetOffset = 0.12f;
    public float RightTargetOffset = 0.28f;
    public float ForwardTargetOffset;
    public float RightCameraOffset;
    public float UpCameraOffset = 0.1f;
    public float ForwardCameraOffset;

    /// Degrees for a pixel of the mouse, before what the player has set.
    public float RotationSensibility = 0.1f;
    public float VerticalRotationSensibility = 0.08f;
    public float MaxRotation = 65;
    public float MinRotation = -45;

    internal CameraState Clone() => (CameraState)MemberwiseClone();

    /// Closes in on another state by this share of the way.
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
