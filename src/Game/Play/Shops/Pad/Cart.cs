namespace Veyra.Play.Shops;

/// <summary>The shopping cart: goods with their quantities, limited by the shop's stock.</summary>
public sealed class Cart
{
    readonly Dictionary<ShopGoodData, int> lines = [];

    public IReadOnlyCollection<KeyValuePair<ShopGoodData, int>> Lines => lines;

    public int Pieces => lines.Values.Sum();

    /// <summary>Total price in hundredths of a yuan.</summary>
    public long Price => lines.Sum(static line => line.Key.Price * line.Value);

    public int CountOf(ShopGoodData good) => lines.GetValueOrDefault(good);

    public int LeftOf(ShopGoodData good) => good.AllNum - CountOf(good);

    /// <summary>Removes what the shop doesn't have any more.</summary>
    public void Renew(IReadOnlyCollection<ShopGoodData> goods)
    {
        foreach (var (good, count) in lines.ToArray())
            Set(good, goods.Contains(good) ? count : 0);
    }

    /// <summary>Sets the quantity of a good. 0 removes it.</summary>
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
