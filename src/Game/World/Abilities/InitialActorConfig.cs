using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// What the entity on this object does by itself from the beginning.
public sealed class InitialActorConfig : Behaviour
{
    public ActorModelBase[] actorModelBaseList = [];
}
