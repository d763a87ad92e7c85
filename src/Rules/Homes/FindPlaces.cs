namespace Veyra.Rules.Homes;

/// <summary>
/// Places for found treasures in a home: first the small ones, then the medium and the large ones. Heavy finds need larger places.
/// </summary>
public static class FindPlaces
{
    /// <summary>Weight in kilograms from which a find needs a medium place.</summary>
    const double Middle = 2;

    /// <summary>Weight in kilograms from which a find needs a large place.</summary>
    const double Large = 4;

    public static int CountIn(House house) => (int)(house.placeTreasureNum.x + house.placeTreasureNum.y + house.placeTreasureNum.z);

    /// <summary>Returns whether a find fits a place. Larger places also accept smaller finds.</summary>
    public static bool Fits(double weight, House house, int place)
    {
        var (small, middle) = ((int)house.placeTreasureNum.x, (int)house.placeTreasureNum.y);
        var size = weight < Middle ? 0 : weight < Large ? 1 : 2;
        return size <= (place < small ? 0 : place < small + middle ? 1 : 2);
    }
}
