namespace Engine.Drawing;

/// Brings another quality into the picture over some frames, so that none does all the work: first what needs other shaders,
/// then the shadows, and when all that is there, more pixels. Fewer pixels come at once.
sealed class QualityChange
{
    /// Frames without such work, after which shadows and pixels have their turn.
    const int ShadowsAfter = 1, PixelsAfter = 5;

    /// Seconds that it may hold up the rest.
    const double Longest = 1.5;

    Quality? wanted, shown;
    double begun;
    int compiled, quietFrames;

    /// The quality of the coming frame, after what the last one cost. ShadowSize: that of the map in use.
    internal Quality Next(Quality now, in FrameCounters last, int shadowSize, double time)
    {
        if (shown == null || ReferenceEquals(now, shown))
            return shown = now;
        if (!ReferenceEquals(now, wanted))
        {
            wanted = now;
            begun = time;
            quietFrames = -1;
        }
        quietFrames = last.Compiled == compiled && !last.MakesRoom ? quietFrames + 1 : 0;
        compiled = last.Compiled;
        var isLate = time - begun > Longest;
        if (isLate || quietFrames >= PixelsAfter && shadowSize == now.ShadowMapSize)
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
