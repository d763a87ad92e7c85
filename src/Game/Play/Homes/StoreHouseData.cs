namespace Veyra.Play.Homes;

/// The homes that the player owns.
public sealed class StoreHouseData : StoreData
{
    public List<int> OwnHouseIds { get; } = [];

    /// Where he lives: the one that he chose, or the first.
    public int MyHouseId { get; set; } = StoreHouseOperation.None;

    public override void Clear()
    {
        OwnHouseIds.Clear();
        MyHouseId = StoreHouseOperation.None;
    }
}
