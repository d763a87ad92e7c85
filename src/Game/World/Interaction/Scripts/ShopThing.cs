namespace Veyra.World.Interaction;

/// Something at which one buys: a machine, a shelf, a wall. Which shop it is, the table ShopComp says by its name.
public sealed class ShopThing : FSCHandler
{
    public override void OnStartSpecialInteract(PlayerController player)
    {
        if (Thing is { } thing)
            EventManager.SendEvent(StoreEvents.UseShopThing, thing);
    }
}
