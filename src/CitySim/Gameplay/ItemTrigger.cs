/*
 * Marks a taken item with ItemTakenTag and leaves its removal to ItemDestroySystem.
 */
namespace CitySim.Gameplay;

/// <summary>Gives the player the item that lies there.</summary>
public sealed class ItemTrigger(EntityWorld world, PlayerSession session) : IEntityTrigger
{
    public void Process(Entity trigger)
    {
        // Only weapons reach TakeWeapon; one with an unknown id stays untaken.
        if (world.TryRead<ItemComponent>(trigger, out var item)
            && (item.ItemType != ItemType.Weapon || session.TakeWeapon(session.CurrentSessionData.Characters[0], item.ItemId)))
            world.Switch<ItemTakenTag>(trigger, true);
    }
}
