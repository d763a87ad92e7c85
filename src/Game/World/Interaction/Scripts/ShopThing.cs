namespace Veyra.World.Interaction;

/// <summary>A vending machine, shelf or wall that sells goods. The table ShopComp assigns the shop by the object's name.</summary>
public sealed class ShopThing : FSCHandler
{
    public override void OnStartSpecialInteract(PlayerController player)
    {
        if (Thing is { } thing)
            EventManager.SendEvent(StoreEvents.UseShopThing, thing);
    }
}
