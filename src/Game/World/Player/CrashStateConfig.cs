namespace Veyra.World.Player;

/// <summary>Settings for people who are hit by vehicles. Speeds are in kilometres per hour.</summary>
public sealed class CrashStateConfig : FsmStateConfig
{
    /// <summary>Converts the force of a hit, as in the settings below, into the victim's speed in metres per second.</summary>
    internal const float SpeedOfForce = 0.05f;

    public float minCrashSpeed = 20;
    public float minCrashForce = 50, maxCrashForce = 200;
    public float extraForceRatio = 2;

    /// <summary>Upward speed in metres per second.</summary>
    public float lift = 2.5f;
}
