namespace Engine;

/// <summary>Provides the time for the game loop. Tests use a clock that they advance themselves.</summary>
public interface IClock
{
    /// <summary>Seconds since a fixed moment. Never decreases.</summary>
    double Now { get; }
}
