namespace Veyra.World.Abilities;

public static class AbilityEvents
{
    /// The server wants something done in this game, once: what, and on whom.
    public static readonly Event<GASContextData, NetEntity> EffectBegins = new("GASEffectBegins");
}
