namespace Veyra.Play.Tips;

/// <summary>A key in a tip. The letter is only used for keys with letters.</summary>
public readonly record struct KeyToast(KeyGuideType type, string letter = "");
