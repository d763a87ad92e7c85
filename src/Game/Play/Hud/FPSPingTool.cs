namespace Veyra.Play.Hud;

/// <summary>The latest frame rate and round trip, as the ping panel measured them.</summary>
public static class FPSPingTool
{
    public static float FPS { get; set; }

    /// <summary>Round trip to the server in milliseconds.</summary>
    public static long Ping { get; set; }

    public static bool IsLagFeedbackReported { get; set; } = PlayerPrefsUtil.GetIntValue("LagFeedback", 0) == 1;
}
