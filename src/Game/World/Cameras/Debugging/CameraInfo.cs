namespace Veyra.World.Cameras;

/// <summary>The camera's state in one frame, and the changes since the previous frame.</summary>
public readonly record struct CameraInfo(Vector3 Position, Vector3 EulerAngles, float ArmLength, Vector3 DeltaPosition, Vector3 DeltaEuler);
