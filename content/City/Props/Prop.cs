namespace City.Props;

/// A thing that stands in many places. Levels reach up to these distances in metres, one for each detail that is made.
sealed record Prop(string Name, Action<Shaper, Detail> Draw, params float[] Levels)
{
    internal MeshData Make(Detail detail)
    {
        var shaper = new Shaper();
        Draw(shaper, detail);
        return shaper.ToMesh();
    }
}
