namespace City.Props;

/// <summary>
/// A thing that stands in many places. <c>Solid</c> is its collider, or null if bodies pass through it, and <c>Surface</c> its material, a
/// value of <see cref="SurfaceTags"/>. <c>Levels</c> are the distances in metres up to which its levels of detail are shown.
/// </summary>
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
