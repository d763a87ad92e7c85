namespace Veyra.Play.Controls;

/// An action and the key for it. Letters counts only for keys with letters.
public readonly record struct KeyGuide(KeyGuideType type, string desc, string[] letters);

public enum KeyGuideType { Letter, Space, Enter, Up, Down, Left, Right, MouseLeft, MouseScroll, MouseRight }
