namespace City.Maps;

/// <summary>
/// A home that is for sale. <c>Place</c> is its address on the map, <c>Inside</c> the number of its interior scene, <c>Price</c> is in
/// whole yuan, <c>Spaces</c> the number of vehicles in its garage, and <c>Finds</c> the number of small, middle and large finds that can be
/// displayed in it.
/// </summary>
sealed record HomePlan(string Place, string Name, int Inside, int Price, int Spaces, (int Small, int Middle, int Large) Finds)
{
    internal static readonly HomePlan[] All =
    [
        new("椴树街4号", "椴树街的房间", 2, 1_200, 0, (3, 0, 0)),
        new("杨树街2号", "杨树街的房间", 2, 1_500, 1, (3, 1, 0)),
        new("杨树街2号", "杨树街的公寓", 3, 3_600, 1, (4, 2, 0)),
        new("金合欢街9号", "金合欢街的公寓", 3, 4_000, 2, (4, 2, 0)),
        new("滨海步道17号", "海边的房子", 4, 12_000, 4, (4, 2, 2)),
    ];
}
