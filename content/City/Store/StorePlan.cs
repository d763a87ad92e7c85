namespace City.Store;

/// Where everything is in the department store. Its floors lie beside each other, since only lifts join them, and so each place has one
/// height. High z is the back of the house, with the lift.
static class StorePlan
{
    /// From the middle of one floor to that of the next, and of each its size, in metres.
    internal const float Apart = 64, Width = 36, Depth = 26, Height = 4.2f;

    /// The last one is the roof.
    internal const int Floors = 4, Roof = Floors - 1;

    /// From a floor's middle to where one steps out of its lift.
    internal static readonly Vector3 Lift = new(12, 0.05f, 9.6f);

    internal static readonly Vector3 Locker = new(6.5f, 0, Depth / 2 - 0.35f), Switch = new(-16.2f, 0, Depth / 2 - 0.2f);

    /// On the roof: where the helicopter stands, and the ring in which one waits to be taken along.
    internal static readonly Vector3 Helicopter = new(Roof * Apart - 3, 0, -1), WayOut = Helicopter + new Vector3(5.4f, 0, -1);

    internal const float WayOutRadius = 2.4f;

    internal static Vector3 Middle(int floor) => new(floor * Apart, 0, 0);

    /// What holds something worth taking, floor by floor: in islands on the first, along the walls on all.
    internal static IEnumerable<(string Kind, Vector3 Place, float Turn)> Things()
    {
        for (var floor = 0; floor < Roof; floor++)
        {
            var middle = Middle(floor);
            yield return ("Locker", middle + Locker, 180);
            yield return ("FuseBox", middle + Switch, 180);
            var kind = new[] { "Counter", "Vitrine", "Strongbox" }[floor];
            foreach (var (x, z, turn) in cases)
                yield return (kind, middle + new Vector3(x, 0, z), turn);
            yield return ("Safe", middle + new Vector3(-17.3f, 0, 5), 90);
        }
    }

    /// Where guards go up and down, and from which difficulty on.
    internal static IEnumerable<(int Difficulty, Vector3 From, Vector3 To)> Rounds()
    {
        for (var floor = 0; floor < Roof; floor++)
        {
            var middle = Middle(floor);
            yield return (1, middle + new Vector3(-14, 0, 8.5f), middle + new Vector3(1, 0, 8.5f));
            yield return (2, middle + new Vector3(14.5f, 0, -2), middle + new Vector3(14.5f, 0, 5));
            yield return (3, middle + new Vector3(-14.5f, 0, 0), middle + new Vector3(-14.5f, 0, 7));
        }
        yield return (2, Helicopter + new Vector3(-8, 0, 5), Helicopter + new Vector3(6, 0, 5));
    }

    /// The cases on all floors that one can walk around.
    internal static IEnumerable<(Vector3 Place, float Turn)> Islands() =>
        Enumerable.Range(0, Roof).SelectMany(static floor => cases.Select(one => (Middle(floor) + new Vector3(one.Item1, 0, one.Item2), one.Item3)));

    /// Before each case, towards it.
    internal static IEnumerable<(Vector3 Place, float Turn)> Covers() => Islands().Select(static one =>
        (one.Place + Vector3.Transform(new Vector3(0, 0, 0.85f), Quaternion.CreateFromAxisAngle(Vector3.UnitY, one.Turn * MathF.PI / 180)), one.Turn + 180));

    static readonly (float, float, float)[] cases =
    [
        (-11.5f, -4.2f, 0), (-8.5f, -4.2f, 0), (-11.5f, -5.4f, 180), (-8.5f, -5.4f, 180),
        (8.5f, -4.2f, 0), (11.5f, -4.2f, 0), (8.5f, -5.4f, 180), (-10, 5.2f, 0), (-10, 4, 180), (4, 3.2f, 90), (2.8f, 3.2f, -90), (17.2f, 2, -90),
    ];
}
