namespace Engine;

/// A clock that stands still until it is moved.
public sealed class ManualClock : IClock
{
    public double Now { get; private set; }

    public void Advance(double seconds) => Now += seconds;
}
