namespace Veyra.Server.World;

/// <summary>Limits how much an account may write. Kept after the player has left, so that reconnecting doesn't renew the budgets.</summary>
sealed class Talker(TimeProvider clock)
{
    /// <summary>Public lines.</summary>
    internal Budget ToAll { get; } = new(clock, perSecond: 1, seconds: 3);

    /// <summary>Private lines.</summary>
    internal Budget ToOne { get; } = new(clock, perSecond: 2, seconds: 2.5);

    /// <summary>First private lines to players who don't follow this one.</summary>
    internal Budget ToStrangers { get; } = new(clock, perSecond: 10.0 / 3600, seconds: 3600);

    /// <summary>Explanations of why a line wasn't sent.</summary>
    internal Budget Reasons { get; } = new(clock, perSecond: 0.2, seconds: 5);
}
