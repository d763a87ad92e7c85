namespace Veyra.World.Interaction;

/// <summary>The ring on the ground in which players wait for their extraction from a match.</summary>
public sealed class LevelExitPoint : PlayerArea;
