namespace Veyra.World.Abilities;

public static class AbilityEvents
{
    /// <summary>
    /// Sent once when the server starts an effect that this client has to carry out. Arguments: the effect's context and the entity that it
    /// runs on.
    /// </summary>
    public static readonly Event<GASContextData, NetEntity> EffectBegins = new("GASEffectBegins");
}
