using Engine.Platform;

namespace Veyra.Play.Settings;

/// The frame rates that make sense on the display of the window, which may be another one each time.
public static class DeviceFrameRateDetector
{
    static readonly FrameRate[] all = [FrameRate.Low30, FrameRate.High60, FrameRate.High90, FrameRate.High120];

    /// The lowest first. A display that doesn't tell what it can do is trusted with all.
    public static FrameRate[] GetFrameRateOptions() => GetFrameRateOptions(Window.Main?.RefreshRate ?? 0);

    /// What the display shows at most, in pictures a second; 0 when nobody knows.
    internal static FrameRate[] GetFrameRateOptions(float most) =>
        [.. all.Where(rate => rate <= FrameRate.High60 || most <= 0 || (int)rate <= MathF.Round(most))];

    /// Of two that are equally near the lower one.
    public static FrameRate GetClosestSupportedFrameRate(FrameRate target) =>
        GetFrameRateOptions().MinBy(rate => Math.Abs((int)rate - (int)target));
}
