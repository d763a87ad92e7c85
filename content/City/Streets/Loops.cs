namespace City.Streets;

/// <summary>
/// Closed routes through the streets for trams and buses, given by the arms at which they enter roads. They run clockwise and turn only
/// right. Each district has its own; where two routes meet, they run in opposite directions.
/// </summary>
static class Loops
{
    const int District = 8;

    internal static IEnumerable<List<Arm>> Trams(StreetPlan plan) => InAllDistricts(plan, 1, 0, 9, 8);

    internal static IEnumerable<List<Arm>> Buses(StreetPlan plan) => InAllDistricts(plan, 2, 1, 8, 7);

    static IEnumerable<List<Arm>> InAllDistricts(StreetPlan plan, int left, int low, int right, int high)
    {
        for (var z = 0; high + z <= plan.Rows; z += District)
            for (var x = 0; right + x <= plan.Columns; x += District)
                yield return Around(plan, left + x, low + z, right + x, high + z);
    }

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
