namespace Engine.Drawing;

/// <summary>
/// Spreads a change of the quality preset over several frames: first new shaders, then shadows, then a higher resolution. A lower
/// resolution is used at once.
/// </summary>
sealed class QualityChange
{
    /// <summary>Frames without shader or memory work after which the shadows change.</summary>
    const int ShadowsAfter = 1;

    /// <summary>Frames without shader or memory work after which the resolution rises.</summary>
    const int PixelsAfter = 5;

    /// <summary>Seconds after which the change is completed, even if work remains.</summary>
    const double Longest = 1.5;

    Quality? wanted, shown;
    double begun;
    int compiled, quietFrames;

    /// <summary>
    /// Returns the quality of the coming frame. It depends on the last frame's counters and on the size of the shadow map in use.
    /// </summary>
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
