namespace Veyra.Base.Framework;

/// <summary>Limits for the number of frames per second.</summary>
public enum FrameRate { NoLimit = -1, Low25 = 25, Low30 = 30, High60 = 60, High90 = 90, High120 = 120 }
