namespace Veyra.Server.World;

/// How far a vehicle may go that nobody drives. It rolls on for a while, never faster than it was; from then on it can only be nudged.
sealed class Rolling(TimeProvider clock, float speed, bool isFall = false)
{
    /// Metres a second, and seconds.
    const float Nudge = 1.5f, Longest = 15;

    readonly long since = clock.GetTimestamp();
    readonly Budget way = new(clock, MathF.Max(speed, Nudge), seconds: 1);

    /// <summary>It only goes down. What lies on the ground after that doesn't go on as fast.</summary>
    internal bool IsFall => isFall;

    internal float Speed => MathF.Max(speed, Nudge);

    internal bool IsOver => clock.GetElapsedTime(since).TotalSeconds > Longest;

    internal bool Spend(float metres) => way.Spend(metres);
}
