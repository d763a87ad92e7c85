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

    internal static readonly Vector3 Locker = new(6.5f, 0, Depth / 2 - 0.35f), Switch = new(-16.2f, 0, Depth / 2 - 0.2f),
        Supplies = new(0.5f, 0, Depth / 2 - 0.2f), MoreSupplies = new(-12.6f, 0, Depth / 2 - 0.2f);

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
            yield return ("SupplyCabinet", middle + Supplies, 180);
            yield return ("SupplyCabinet", middle + MoreSupplies, 180);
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
            // From where he doesn't see who steps out of the lift.
            yield return (2, middle + new Vector3(14.5f, 0, -9), middle + new Vector3(14.5f, 0, 0));
            yield return (3, middle + new Vector3(-14.5f, 0, 3), middle + new Vector3(-14.5f, 0, 9));
        }
        yield return (2, Helicopter + new Vector3(-8, 0, 5), Helicopter + new Vector3(6, 0, 5));
    }

    /// Before each case, with it before him: behind what is low he ducks, and what is higher he leans out of at both ends.
    internal static IEnumerable<(Vector3 Place, float Turn, bool IsHigh, bool IsLeft)> Covers()
    {
        const float away = 0.85f, inside = 0.25f, low = 1.1f;
        foreach (var (name, place, turn) in Things())
        {
            var kind = Interaction.ThingKind.Of(name);
            if (kind.DropGroup == 0 || name == "Safe")
                continue;
            var size = kind.Solid!.Size;
            foreach (var end in size.Y > low ? new[] { -1, 1 } : [0])
                yield return (place + Vector3.Transform(new Vector3(end * (size.X / 2 - inside), 0, away), Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 180)),
                    turn + 180, end != 0, end > 0);
        }
    }

    static readonly (float, float, float)[] cases =
    [
        (-11.5f, -4.2f, 0), (-8.5f, -4.2f, 0), (-11.5f, -5.4f, 180), (-8.5f, -5.4f, 180),
        (8.5f, -4.2f, 0), (11.5f, -4.2f, 0), (8.5f, -5.4f, 180), (-10, 5.2f, 0), (-10, 4, 180), (4, 3.2f, 90), (2.8f, 3.2f, -90), (17.2f, 2, -90),
    ];
}
