namespace City.Houses;

/// <summary>
/// Properties that all houses of a kind share. <c>Window</c> is the size of a window as a share of its cell, which is as high as a floor.
/// </summary>
sealed record HouseStyle(HouseKind Kind, float[] Widths, float Depth, int LeastFloors, int MostFloors, float FloorHeight, float Cell,
    Vector2 Window, bool HasShop)
{
    internal static readonly HouseStyle[] All =
    [
        new(HouseKind.Old, [9, 11.5f], 11, 2, 3, 3.1f, 2.9f, new Vector2(.38f, .56f), true),
        new(HouseKind.Terrace, [12, 15], 12, 3, 5, 3.1f, 3, new Vector2(.40f, .60f), true),
        new(HouseKind.Flats, [18, 21], 14, 4, 6, 3.1f, 3.5f, new Vector2(.50f, .60f), true),
        new(HouseKind.Office, [22, 26], 20, 7, 11, 3.5f, 3.2f, new Vector2(.82f, .70f), false),
        new(HouseKind.Tower, [26], 24, 18, 26, 3.5f, 3.2f, new Vector2(.72f, .70f), false),
        new(HouseKind.Shop, [9], 10, 0, 1, 3.1f, 3, new Vector2(.42f, .56f), true),
    ];

    internal static HouseStyle Of(HouseKind kind) => All[(int)kind];
}
