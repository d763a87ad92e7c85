namespace CitySim.Gameplay;

/// <summary>Gives the player the weapon that lies there, and removes it from the ground.</summary>
public sealed class ItemTrigger(EntityWorld world, PlayerSession session) : IEntityTrigger
{
    public void Process(Entity trigger)
    {
        if (world.TryRead<ItemComponent>(trigger, out var item))
            PlayerSession.TryToAddItem(session.CurrentSessionData.Characters[0], item.WeaponType);
        world.Add<PooledEventTag>(trigger);
        world.Switch<PooledEventTag>(trigger, true);
    }
}
