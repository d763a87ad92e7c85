namespace CitySim.Props;

/// <summary>All breakable objects by grid squares of the ground. Undamaged objects need no other data.</summary>
public readonly struct PropMap : IComponent
{
    const float Cell = 16;

    readonly Dictionary<(int, int), Prop[]> cells;

    public PropMap(IEnumerable<PropKind> kinds)
    {
        Kinds = [.. kinds];
        cells = Kinds.SelectMany(PropsOf).GroupBy(static prop => CellOf(prop.Position))
            .ToDictionary(static cell => cell.Key, static cell => cell.ToArray());
    }

    public PropKind[] Kinds { get; }

    /// <summary>
    /// Returns the objects in the grid square that is <paramref name="x"/> and <paramref name="z"/> squares from that of the place.
    /// </summary>
    public ReadOnlySpan<Prop> Near(Vector3 place, int x, int z)
    {
        var (column, row) = CellOf(place);
        return cells.GetValueOrDefault((column + x, row + z));
    }

    static (int, int) CellOf(Vector3 place) => ((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Z / Cell));

    public static IEnumerable<Prop> PropsOf(PropKind kind)
    {
        for (var i = 0; i + 3 < kind.Places.Length; i += 4)
            yield return new Prop(kind, kind.First - i / 4,
                new Vector3(kind.Places[i], kind.Places[i + 1], kind.Places[i + 2]), kind.Places[i + 3]);
    }
}
