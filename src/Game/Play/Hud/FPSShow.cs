/*
 * Counts frames and unscaled seconds until a window is full, then writes the result and starts
 * both counts again.
 */
using System.Globalization;

namespace Veyra.Play.Hud;

/// <summary>Measures the frame rate in any scene, or the average time of a frame, depending on <see cref="fpsType"/>.</summary>
public sealed class FPSShow : Behaviour
{
    const float FpsMeasureTime = 1;
    const int FpsMeasureFrame = 30;

    int fpsCount;
    float timer;

    public enum FPSType { FixedTime, FixedFrame }

    public static int ApplicationFPS { get; private set; }

    public FPSType fpsType { get; set; }

    public string result { get; private set; } = "";

    protected override void Update()
    {
        fpsCount++;
        timer += Time.UnscaledDelta;
        // FixedTime ends the window after 30 frames and gives seconds per frame; FixedFrame ends
        // it after at least 1 second. For example, 90 frames in 1.5 seconds give 60, and only this
        // mode updates ApplicationFPS.
        if (fpsType == FPSType.FixedTime ? fpsCount < FpsMeasureFrame : timer < FpsMeasureTime)
            return;
        if (fpsType == FPSType.FixedTime)
            result = string.Create(CultureInfo.InvariantCulture, $"TPF: {timer / fpsCount:0.##}");
        else
            result = $"FPS: {ApplicationFPS = (int)MathF.Round(fpsCount / timer)}";
        (fpsCount, timer) = (0, 0);
    }
}
