namespace Veyra.Play.Settings;

/// Steps of physics a second.
public enum FrameRatePhysics { Low25 = 25, High50 = 50 }
