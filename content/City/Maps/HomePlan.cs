namespace City.Maps;

/// A home that is for sale: at which place, in which of its insides, for how much, how many vehicles it has room for, and how many finds
/// (small, middle and large ones).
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
