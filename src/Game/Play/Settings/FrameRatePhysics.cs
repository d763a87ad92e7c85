namespace Veyra.Play.Settings;

/// <summary>Physics steps per second.</summary>
public enum FrameRatePhysics { Low25 = 25, High50 = 50 }
