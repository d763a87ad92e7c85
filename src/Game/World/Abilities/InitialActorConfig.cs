using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// <summary>The actors that an entity has from the moment it spawns.</summary>
public sealed class InitialActorConfig : Behaviour
{
    public ActorModelBase[] actorModelBaseList = [];
}
