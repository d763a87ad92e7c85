namespace Veyra.World.Interaction;

/// The ring on the ground in which one waits to be taken out of a run.
public sealed class LevelExitPoint : PlayerArea;
