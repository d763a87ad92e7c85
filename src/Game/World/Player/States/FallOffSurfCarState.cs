namespace Veyra.World.Player;

/// <summary>The player has fallen off the roof of a car.</summary>
public sealed class FallOffSurfCarState : RagdollState;
