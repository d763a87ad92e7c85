namespace Veyra.World.Combat;

/// <summary>An effect that flies along with a projectile.</summary>
public sealed class TraceEffect
{
    public string effectPath = "";

    /// <summary>True if the effect ends with the flight; false if it ends after <see cref="traceDelay"/>.</summary>
    public bool isWholeLife = true;

    /// <summary>Number of the flight's frame in which the effect begins; 0 is the first one.</summary>
    public int startFrame;

    /// <summary>Milliseconds that the effect's last particles have to fade.</summary>
    public int traceDuration = 500;

    /// <summary>Milliseconds after the launch at which the effect ends.</summary>
    public int traceDelay;
}
