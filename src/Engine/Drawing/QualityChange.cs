namespace Engine.Drawing;

/// Brings another quality into the picture over some frames, so that none does all the work: first what needs other shaders,
/// then the shadows, and when all that is there, more pixels. Fewer pixels come at once.
sealed class QualityChange
{
    /// Frames without a new shader, after which shadows and pixels have their turn.
    const int ShadowsAfter = 1, PixelsAfter = 5;

    /// Seconds that shaders may hold up the rest.
    const double Longest = 1.5;

    Quality? wanted, shown;
    double begun;
    int compiled, quietFrames;

    /// The quality of the coming frame. Compiled: shaders up to now.
    internal Quality Next(Quality now, int compiledNow, double time)
    {
        if (shown == null || ReferenceEquals(now, shown))
            return shown = now;
        if (!ReferenceEquals(now, wanted))
        {
            wanted = now;
            begun = time;
            quietFrames = -1;
        }
        quietFrames = compiledNow == compiled ? quietFrames + 1 : 0;
        compiled = compiledNow;
        var isLate = time - begun > Longest;
        if (isLate || quietFrames >= PixelsAfter)
            return shown = now;
        if (quietFrames == 0 || quietFrames == ShadowsAfter)
            shown = now with
            {
                RenderScale = MathF.Min(now.RenderScale, shown.RenderScale),
                ShadowMapSize = quietFrames == 0 ? shown.ShadowMapSize : now.ShadowMapSize,
                ShadowDistance = quietFrames == 0 ? shown.ShadowDistance : now.ShadowDistance,
            };
        return shown;
    }
}
