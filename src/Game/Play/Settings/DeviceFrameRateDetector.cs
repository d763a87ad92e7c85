using Engine.Platform;

namespace Veyra.Play.Settings;

/// <summary>Finds the frame rates that the display can show. The result can change when the window moves to another display.</summary>
public static class DeviceFrameRateDetector
{
    static readonly FrameRate[] all = [FrameRate.Low30, FrameRate.High60, FrameRate.High90, FrameRate.High120];

    /// <summary>
    /// Returns the available frame rates, the lowest first. If the display doesn't report its refresh rate, all are available.
    /// </summary>
    public static FrameRate[] GetFrameRateOptions() => GetFrameRateOptions(Window.Main?.RefreshRate ?? 0);

    /// <summary>Returns the frame rates up to the display's refresh rate in hertz; 0 if it is unknown.</summary>
    internal static FrameRate[] GetFrameRateOptions(float most) =>
        [.. all.Where(rate => rate <= FrameRate.High60 || most <= 0 || (int)rate <= MathF.Round(most))];

    /// <summary>Returns the nearest available frame rate; the lower one if two are equally near.</summary>
    public static FrameRate GetClosestSupportedFrameRate(FrameRate target) =>
        GetFrameRateOptions().MinBy(rate => Math.Abs((int)rate - (int)target));
}
