namespace Veyra.Config;

/// <summary>Refers to a gameplay flag in authored content.</summary>
public record struct GameplayFlagItem(int id);
