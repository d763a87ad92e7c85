namespace CitySim.Transit.Trains;

/// Rails of its own that lead round: straight from point to point, and from the last one to the first.
public sealed class LoopTrack
{
    readonly Vector3[] points;
    readonly float[] starts;

    public LoopTrack(params Vector3[] points)
    {
        if (points.Length < 3)
            throw new ArgumentException("A loop needs three points.");
        this.points = points;
        starts = new float[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            if (i > 0)
                starts[i] = Length;
            Length += Vector3.Distance(points[i], points[(i + 1) % points.Length]);
        }
    }

    /// Metres once round.
    public float Length { get; }

    /// So many metres from the first point, as often round as it takes.
    public Vector3 At(float distance)
    {
        distance = Wrap(distance);
        var next = Array.FindIndex(starts, start => start > distance);
        var from = next < 0 ? points.Length - 1 : next - 1;
        var way = points[(from + 1) % points.Length] - points[from];
        return points[from] + Vector3.Normalize(way) * (distance - starts[from]);
    }

    /// The same place, between 0 and the length.
    public float Wrap(float distance) => distance - MathF.Floor(distance / Length) * Length;
}
