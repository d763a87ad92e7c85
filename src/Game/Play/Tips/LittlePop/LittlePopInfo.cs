namespace Veyra.Play.Tips;

/// An offer that stands for a while.
public sealed class LittlePopInfo
{
    public string? title, content;

    /// How to accept it.
    public string? tip;

    /// Unix time in seconds.
    public long validTimeStamp;

    /// Seconds that were left when this was written.
    public long remainingTime;

    /// One of them runs: when he accepts, or when the time is up.
    public Action? okCallback, cancelCallback;
}
