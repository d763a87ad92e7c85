namespace Veyra.Play.Shops;

/// <summary>The content of a tab in the panel of a shop counter.</summary>
interface ISupplyPage
{
    /// <summary>Updates the page after a change of the goods, the player's money or the bag.</summary>
    void Refresh();
}
