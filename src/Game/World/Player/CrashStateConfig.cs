namespace Veyra.World.Player;

/// How vehicles knock people down. Speeds are kilometres an hour.
public sealed class CrashStateConfig : FsmStateConfig
{
    /// Metres a second for each unit of force.
    internal const float SpeedOfForce = 0.05f;

    public float minCrashSpeed = 20;
    public float minCrashForce = 50, maxCrashForce = 200;
    public float extraForceRatio = 2;

    /// Metres a second upwards.
    public float lift = 2.5f;
}
