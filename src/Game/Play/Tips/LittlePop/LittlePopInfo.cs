namespace Veyra.Play.Tips;

/// <summary>An offer that expires.</summary>
public sealed class LittlePopInfo
{
    public string? title, content;

    /// <summary>Account of the player who makes the offer; 0 if it is none.</summary>
    public ulong account;

    /// <summary>Text that explains how to accept the offer.</summary>
    public string? tip;

    /// <summary>Time at which the offer expires, in seconds since 1970.</summary>
    public long validTimeStamp;

    /// <summary>Seconds until the offer expires, counted from the creation of this object.</summary>
    public long remainingTime;

    /// <summary>Called when the player accepts the offer.</summary>
    public Action? okCallback;

    /// <summary>Called when the player declines the offer or it expires.</summary>
    public Action? cancelCallback;

    /// <summary>Whether the offer was answered. Its screen closes then.</summary>
    public bool isAnswered;

    /// <summary>Answers the offer with one of its callbacks, unless it was answered before.</summary>
    public void Answer(Action? callback)
    {
        if (isAnswered)
            return;
        isAnswered = true;
        callback?.Invoke();
    }
}
