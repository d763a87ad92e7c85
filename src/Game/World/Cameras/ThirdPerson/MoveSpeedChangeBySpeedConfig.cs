namespace Veyra.World.Cameras;

/// <summary>A range of speeds in which the camera follows the vehicle more closely.</summary>
public sealed class MoveSpeedChangeBySpeedConfig
{
    public float MinSpeed;
    public float MaxSpeed;
    public float SpeedOffset;
}
