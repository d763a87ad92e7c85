namespace Veyra.Play.Shops;

/// <summary>Shows the goods of a shop as models on a shelf. The selected one moves forward.</summary>
sealed class Shelf(NetObject thing)
{
    readonly List<ItemDisplay> places = [];
    readonly List<ShelfSlot> slots = [];

    internal IReadOnlyList<ShelfSlot> Slots => slots;

    internal int Chosen { get; private set; } = -1;

    internal ShelfSlot? Current => Chosen >= 0 && Chosen < slots.Count ? slots[Chosen] : null;

    /// <summary>Number of goods that fit on the shelf.</summary>
    internal int Size => places.Count;

    /// <summary>Places the goods. They are loaded one after another, so that no frame is delayed by all of them.</summary>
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

    /// <summary>Shows or hides the decoration that is on the shelf while nobody shops.</summary>
    void ShowSamples(bool isShown)
    {
        if (thing.Alive()?.Transform.Find("Samples") is { } samples)
            samples.Object.IsActive = isShown;
    }
}
