namespace Engine.Animation;

/// <summary>Places a clip on a track, with all times in seconds.</summary>
public sealed class TimelineClip
{
    public string Name = "";
    public float Start;
    public float Length = 1;

    /// <summary>Seconds until the clip has its full weight.</summary>
    public float FadeIn;

    /// <summary>Seconds in which the weight falls to 0 at the end.</summary>
    public float FadeOut;

    public TimelineClipAsset Asset = null!;

    public float End => Start + Length;

    internal float WeightAt(float time)
    {
        var weight = FadeIn > 0 ? Math.Min(time / FadeIn, 1) : 1;
        return FadeOut > 0 ? Math.Min(weight, (Length - time) / FadeOut) : weight;
    }
}
