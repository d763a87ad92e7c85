namespace City.Streets;

/// Closed rounds through the streets, as the arms from which their roads are entered. They run clockwise, so that every
/// turn is one to the right.
static class Loops
{
    internal static List<Arm> Tram(StreetPlan plan) => Around(plan, 1, 0, 9, 8);

    internal static List<Arm> Bus(StreetPlan plan) => Around(plan, 2, 1, 8, 7);

    static List<Arm> Around(StreetPlan plan, int left, int low, int right, int high)
    {
        var arms = new List<Arm>();
        for (var z = low; z < high; z++)
            arms.Add(Between((left, z), (left, z + 1)));
        for (var x = left; x < right; x++)
            arms.Add(Between((x, high), (x + 1, high)));
        for (var z = high; z > low; z--)
            arms.Add(Between((right, z), (right, z - 1)));
        for (var x = right; x > left; x--)
            arms.Add(Between((x, low), (x - 1, low)));
        return arms;

        Arm Between((int, int) from, (int, int) to) => plan.JunctionAt(from).Arms.Find(arm => arm.Other.Junction == plan.JunctionAt(to))!;
    }
}
