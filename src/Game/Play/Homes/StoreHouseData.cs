namespace Veyra.Play.Homes;

/// <summary>The homes that the player owns.</summary>
public sealed class StoreHouseData : StoreData
{
    public List<int> OwnHouseIds { get; } = [];

    /// <summary>ID of the home where the player lives: the chosen one, or the first.</summary>
    public int MyHouseId { get; set; } = StoreHouseOperation.None;

    public override void Clear()
    {
        OwnHouseIds.Clear();
        MyHouseId = StoreHouseOperation.None;
    }
}
