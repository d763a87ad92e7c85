namespace Veyra.World.Cameras;

/// The camera in one frame, and what has changed since the one before.
public readonly record struct CameraInfo(Vector3 Position, Vector3 EulerAngles, float ArmLength, Vector3 DeltaPosition, Vector3 DeltaEuler);
