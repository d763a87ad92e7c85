namespace Veyra.World.Cameras;

/// A band of speeds in which the camera follows more closely.
public sealed class MoveSpeedChangeBySpeedConfig
{
    public float MinSpeed;
    public float MaxSpeed;
    public float SpeedOffset;
}
