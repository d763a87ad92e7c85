namespace Veyra.Play.Shops;

/// The goods of a shop as they stand on its shelf. The chosen one comes forward, and goes back when another is chosen, however far it is.
sealed class Shelf(NetObject thing)
{
    readonly List<ItemDisplay> places = [];
    readonly List<ShelfSlot> slots = [];

    internal IReadOnlyList<ShelfSlot> Slots => slots;

    internal int Chosen { get; private set; } = -1;

    internal ShelfSlot? Current => Chosen >= 0 && Chosen < slots.Count ? slots[Chosen] : null;

    /// How many fit on it.
    internal int Size => places.Count;

    /// One after the other, so that no frame waits for all of them.
    internal async Task Fill(IEnumerable<ShopGoodData> goods)
    {
        Clear();
        if (places.Count == 0)
            thing.Object.GetAllInChildren(places);
        ShowSamples(false);
        foreach (var (place, good) in places.Zip(goods))
        {
            var slot = new ShelfSlot(place.Transform, thing.Transform.Forward, good);
            slots.Add(slot);
            await slot.Load();
            if (thing.Alive() == null || !slots.Contains(slot))
                return;
        }
    }

    internal void Choose(int index) => Chosen = Math.Clamp(index, 0, Math.Max(slots.Count - 1, 0));

    internal void Update(float deltaTime)
    {
        for (var i = 0; i < slots.Count; i++)
            slots[i].Update(deltaTime, i == Chosen);
    }

    internal void Clear()
    {
        foreach (var slot in slots)
            slot.Clear();
        slots.Clear();
        ShowSamples(true);
    }

    /// What stands there while nobody looks closely.
    void ShowSamples(bool isShown)
    {
        if (thing.Alive()?.Transform.Find("Samples") is { } samples)
            samples.Object.IsActive = isShown;
    }
}
