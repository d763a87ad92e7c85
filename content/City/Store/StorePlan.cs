namespace City.Store;

/// <summary>
/// The places of everything in the department store. Its floors lie side by side on the same height, since only lifts connect them. High z
/// is the back of the house, with the lift.
/// </summary>
static class StorePlan
{
    /// <summary>Distance in metres between the middles of two floors.</summary>
    internal const float Apart = 64;

    /// <summary>Width of a floor in metres.</summary>
    internal const float Width = 36;

    /// <summary>Depth of a floor in metres.</summary>
    internal const float Depth = 26;

    /// <summary>Height of a floor in metres.</summary>
    internal const float Height = 4.2f;

    /// <summary>Number of floors, including the roof.</summary>
    internal const int Floors = 4;

    /// <summary>Index of the roof.</summary>
    internal const int Roof = Floors - 1;

    /// <summary>The place before the lift, relative to the middle of its floor.</summary>
    internal static readonly Vector3 Lift = new(12, 0.05f, 9.6f);

    internal static readonly Vector3 Locker = new(6.5f, 0, Depth / 2 - 0.35f), Switch = new(-16.2f, 0, Depth / 2 - 0.2f),
        Supplies = new(0.5f, 0, Depth / 2 - 0.2f), MoreSupplies = new(-12.6f, 0, Depth / 2 - 0.2f);

    /// <summary>The place of the helicopter on the roof.</summary>
    internal static readonly Vector3 Helicopter = new(Roof * Apart - 3, 0, -1);

    /// <summary>The middle of the ring in which players wait to be taken along.</summary>
    internal static readonly Vector3 WayOut = Helicopter + new Vector3(5.4f, 0, -1);

    internal const float WayOutRadius = 2.4f;

    internal static Vector3 Middle(int floor) => new(floor * Apart, 0, 0);

    /// <summary>
    /// Returns the things that players can open, floor by floor. Their places are the same on each floor, but the cases are of another
    /// kind.
    /// </summary>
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

    /// <summary>Returns the paths of the guards, each with the lowest difficulty of a match in which a guard walks there.</summary>
    internal static IEnumerable<(int Difficulty, Vector3 From, Vector3 To)> Rounds()
    {
        for (var floor = 0; floor < Roof; floor++)
        {
            var middle = Middle(floor);
            yield return (1, middle + new Vector3(-14, 0, 8.5f), middle + new Vector3(1, 0, 8.5f));
            // This guard starts where players who leave the lift are out of sight.
            yield return (2, middle + new Vector3(14.5f, 0, -9), middle + new Vector3(14.5f, 0, 0));
            yield return (3, middle + new Vector3(-14.5f, 0, 3), middle + new Vector3(-14.5f, 0, 9));
        }
        yield return (2, Helicopter + new Vector3(-8, 0, 5), Helicopter + new Vector3(6, 0, 5));
    }

    /// <summary>
    /// Returns the places at which guards take cover before each case, facing it. They crouch behind low cases, and lean out at both ends
    /// of high ones.
    /// </summary>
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
                yield return (place + Vector3.Transform(new Vector3(end * (size.X / 2 - inside), 0, away),
                    Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 180)),
                    turn + 180, end != 0, end > 0);
        }
    }

    static readonly (float, float, float)[] cases =
    [
        (-11.5f, -4.2f, 0), (-8.5f, -4.2f, 0), (-11.5f, -5.4f, 180), (-8.5f, -5.4f, 180),
        (8.5f, -4.2f, 0), (11.5f, -4.2f, 0), (8.5f, -5.4f, 180), (-10, 5.2f, 0), (-10, 4, 180), (4, 3.2f, 90), (2.8f, 3.2f, -90),
        (17.2f, 2, -90),
    ];
}
