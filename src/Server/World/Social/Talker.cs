namespace Veyra.Server.World;

/// How much an account may say. It outlives his connections, or he would only have to come again.
sealed class Talker(TimeProvider clock)
{
    /// Lines to all, lines to one, and first lines to those who don't know him.
    internal Budget ToAll { get; } = new(clock, perSecond: 1, seconds: 3);

    internal Budget ToOne { get; } = new(clock, perSecond: 2, seconds: 2.5);

    internal Budget ToStrangers { get; } = new(clock, perSecond: 10.0 / 3600, seconds: 3600);

    /// Reasons why a line doesn't appear.
    internal Budget Reasons { get; } = new(clock, perSecond: 0.2, seconds: 5);
}
