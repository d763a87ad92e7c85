namespace Veyra.Play.Settings;

/// <summary>Number of physics steps per second.</summary>
public enum FrameRatePhysics { Low25 = 25, High50 = 50 }
