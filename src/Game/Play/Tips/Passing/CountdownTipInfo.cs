namespace Veyra.Play.Tips;

public sealed class CountdownTipInfo : CommonTipBase
{
    public string? tip;

    /// <summary>Duration in seconds.</summary>
    public float cd;

    /// <summary>Whether the countdown starts again at its end.</summary>
    public bool loop;

    /// <summary>Start in milliseconds since 1970.</summary>
    public long startStamp;
}
