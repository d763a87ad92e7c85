namespace Veyra.Play.Shops;

/// What the player wants to buy together: so many pieces of a good, and never more than there are.
public sealed class Cart
{
    readonly Dictionary<ShopGoodData, int> lines = [];

    public IReadOnlyCollection<KeyValuePair<ShopGoodData, int>> Lines => lines;

    public int Pieces => lines.Values.Sum();

    /// In hundredths.
    public long Price => lines.Sum(static line => line.Key.Price * line.Value);

    public int CountOf(ShopGoodData good) => lines.GetValueOrDefault(good);

    public int LeftOf(ShopGoodData good) => good.AllNum - CountOf(good);

    /// None takes it out.
    public void Set(ShopGoodData good, int count)
    {
        count = Math.Clamp(count, 0, good.AllNum);
        if (count == 0)
            lines.Remove(good);
        else
            lines[good] = count;
        EventManager.SendEvent(ShopEvents.CartChanged);
    }
}
