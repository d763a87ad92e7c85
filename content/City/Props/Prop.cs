namespace City.Props;

/// A thing that stands in many places. Bodies bump into its Solid, of which Surface is the material (SurfaceTags); without one they
/// pass through. Levels reach up to these distances in metres, one for each detail that is made.
sealed record Prop(string Name, Action<Shaper, Detail> Draw, Solid? Solid, string? Surface, params float[] Levels)
{
    internal Solid? Solid { get => field == Solid.Whole ? Solid.Box(Make(Detail.Middle).Bounds) : field; } = Solid;

    internal MeshData Make(Detail detail)
    {
        var shaper = new Shaper();
        Draw(shaper, detail);
        return shaper.ToMesh();
    }
}
