namespace Engine.Animation;

/// A clip in its place on a track, in seconds.
public sealed class TimelineClip
{
    public string Name = "";
    public float Start;
    public float Length = 1;

    /// How long it takes to be seen in full, and to vanish again.
    public float FadeIn, FadeOut;

    public TimelineClipAsset Asset = null!;

    public float End => Start + Length;

    internal float WeightAt(float time)
    {
        var weight = FadeIn > 0 ? Math.Min(time / FadeIn, 1) : 1;
        return FadeOut > 0 ? Math.Min(weight, (Length - time) / FadeOut) : weight;
    }
}
