namespace Veyra.Rules.Homes;

/// Where finds stand in a home: on small places first, then on middle and on large ones. What is heavy needs a larger one.
public static class FindPlaces
{
    /// Kilograms from which a find is a middle one, and a large one.
    const double Middle = 2, Large = 4;

    public static int CountIn(House house) => (int)(house.placeTreasureNum.x + house.placeTreasureNum.y + house.placeTreasureNum.z);

    /// Larger places take smaller finds, too.
    public static bool Fits(double weight, House house, int place)
    {
        var (small, middle) = ((int)house.placeTreasureNum.x, (int)house.placeTreasureNum.y);
        var size = weight < Middle ? 0 : weight < Large ? 1 : 2;
        return size <= (place < small ? 0 : place < small + middle ? 1 : 2);
    }
}
