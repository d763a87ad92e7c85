using Engine.Platform;

namespace Veyra.Play.Settings;

/// <summary>Lists the frame rates that the window's display can show. The window may move to another display.</summary>
public static class DeviceFrameRateDetector
{
    static readonly FrameRate[] all = [FrameRate.Low30, FrameRate.High60, FrameRate.High90, FrameRate.High120];

    /// <summary>Returns the supported frame rates, the lowest first; all of them if the display doesn't report its refresh rate.</summary>
    public static FrameRate[] GetFrameRateOptions() => GetFrameRateOptions(Window.Main?.RefreshRate ?? 0);

    /// <summary>Returns the frame rates for a display with this refresh rate in hertz; 0 if it is unknown.</summary>
    internal static FrameRate[] GetFrameRateOptions(float most) =>
        [.. all.Where(rate => rate <= FrameRate.High60 || most <= 0 || (int)rate <= MathF.Round(most))];

    /// <summary>Returns the supported frame rate nearest to the target, and the lower one of two that are equally near.</summary>
    public static FrameRate GetClosestSupportedFrameRate(FrameRate target) =>
        GetFrameRateOptions().MinBy(rate => Math.Abs((int)rate - (int)target));
}
