namespace CitySim.Gameplay;

/// <summary>Component that makes its object an item that the player can take. The object disappears with the item.</summary>
public sealed class ItemAuthoring : EntityAuthoring
{
    public ItemType itemType;

    /// <summary>See <see cref="ItemComponent"/>.</summary>
    public int itemId;

    public TriggerType triggerType = TriggerType.Item;
    public TriggerInteractType interactType = TriggerInteractType.Manual;

    protected override void Bake(EntityWorld city, Entity made)
    {
        city.Add(made, new ItemComponent(itemId, itemType));
        city.Add<ItemTakenTag>(made);
        city.Switch<ItemTakenTag>(made, false);
        city.Add(made, new TriggerComponent(interactType, triggerType, availableByDefault: true));
    }

    protected override void Update()
    {
        if (IsRemoved)
            Object.Destroy();
        else
            base.Update();
    }
}
