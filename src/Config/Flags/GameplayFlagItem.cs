namespace Veyra.Config;

/// A reference to a gameplay flag in authored content.
public record struct GameplayFlagItem(int id);
