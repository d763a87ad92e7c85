namespace Veyra.Play.Tips;

public sealed class CountdownTipInfo : CommonTipBase
{
    public string? tip;

    /// In seconds, from the start.
    public float cd;

    /// Begins anew at its end.
    public bool loop;

    /// Unix time in milliseconds.
    public long startStamp;
}
