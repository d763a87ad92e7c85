namespace Veyra.World.Peds;

/// Something with a thing of the world that shows how by itself: a timeline, or the thing.
public sealed class PedNewInteractState : PedAnimationSynchInteractState;
