namespace Veyra.World.Peds;

/// <summary>Another player uses an object that has a timeline or an animation of its own.</summary>
public sealed class PedNewInteractState : PedAnimationSynchInteractState;
