namespace Veyra.Server.World;

/// <summary>
/// Limits how far clients can move a vehicle that nobody drives. It may roll on for a while, but not faster than it was; after that it can
/// only be nudged.
/// </summary>
sealed class Rolling(TimeProvider clock, float speed, bool isFall = false)
{
    /// <summary>Speed in metres a second that is always allowed.</summary>
    const float Nudge = 1.5f;

    /// <summary>Seconds after which the vehicle has stopped rolling.</summary>
    const float Longest = 15;

    readonly long since = clock.GetTimestamp();
    readonly Budget way = new(clock, MathF.Max(speed, Nudge), seconds: 1);

    /// <summary>True while the vehicle is falling. Its speed doesn't count any more once it has landed.</summary>
    internal bool IsFall => isFall;

    internal float Speed => MathF.Max(speed, Nudge);

    internal bool IsOver => clock.GetElapsedTime(since).TotalSeconds > Longest;

    internal bool Spend(float metres) => way.Spend(metres);
}
