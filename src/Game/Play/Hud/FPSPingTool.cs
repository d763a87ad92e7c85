namespace Veyra.Play.Hud;

/// What the ping panel showed last.
public static class FPSPingTool
{
    public static float FPS { get; set; }

    /// In milliseconds.
    public static long Ping { get; set; }

    public static bool IsLagFeedbackReported { get; set; } = PlayerPrefsUtil.GetIntValue("LagFeedback", 0) == 1;
}
