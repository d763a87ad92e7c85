namespace Veyra.Play.Shops;

/// What lies under a tab of the counter.
interface ISupplyPage
{
    /// The goods, the player's money or his bag may be different now.
    void Refresh();
}
