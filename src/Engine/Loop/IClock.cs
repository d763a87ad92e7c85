namespace Engine;

/// Where the loop takes its time from. A test passes a clock that it moves by hand.
public interface IClock
{
    /// Seconds since any fixed moment; never goes back.
    double Now { get; }
}
