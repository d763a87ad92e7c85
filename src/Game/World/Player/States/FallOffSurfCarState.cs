namespace Veyra.World.Player;

/// He has lost his balance on a roof: the street takes care of the rest.
public sealed class FallOffSurfCarState : RagdollState;
