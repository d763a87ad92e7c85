namespace Veyra.Play.Controls;

/// <summary>An action and its key. The letters are used only for <see cref="KeyGuideType.Letter"/>.</summary>
public readonly record struct KeyGuide(KeyGuideType type, string desc, string[] letters);

public enum KeyGuideType { Letter, Space, Enter, Up, Down, Left, Right, MouseLeft, MouseScroll, MouseRight }
