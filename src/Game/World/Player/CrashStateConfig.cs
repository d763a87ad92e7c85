namespace Veyra.World.Player;

/// <summary>Settings for people who are hit by vehicles. Speeds are in kilometres per hour.</summary>
public sealed class CrashStateConfig : FsmStateConfig
{
    /// <summary>Speed in metres per second that the victim gets for each unit of a hit's force.</summary>
    internal const float SpeedOfForce = 0.05f;

    public float minCrashSpeed = 20;
    public float minCrashForce = 50, maxCrashForce = 200;
    public float extraForceRatio = 2;

    /// <summary>Upward speed in metres per second.</summary>
    public float lift = 2.5f;
}
