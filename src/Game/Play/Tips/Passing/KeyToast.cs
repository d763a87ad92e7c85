namespace Veyra.Play.Tips;

/// One key of a tip. The letter is what stands on it, for keys with letters.
public readonly record struct KeyToast(KeyGuideType type, string letter = "");
