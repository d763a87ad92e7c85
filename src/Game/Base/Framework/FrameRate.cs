namespace Veyra.Base.Framework;

/// The most frames a second.
public enum FrameRate { NoLimit = -1, Low25 = 25, Low30 = 30, High60 = 60, High90 = 90, High120 = 120 }
