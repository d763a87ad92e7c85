namespace CitySim.Transit.Trains;

/// <summary>A closed track of straight lines between points.</summary>
public sealed class LoopTrack
{
    readonly Vector3[] points;
    readonly float[] starts;

    public LoopTrack(params Vector3[] points)
    {
        if (points.Length < 3)
            throw new ArgumentException("A loop needs at least three points.");
        this.points = points;
        starts = new float[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            if (i > 0)
                starts[i] = Length;
            Length += Vector3.Distance(points[i], points[(i + 1) % points.Length]);
        }
    }

    /// <summary>Length of the whole loop in metres.</summary>
    public float Length { get; }

    /// <summary>
    /// Returns the point at this distance in metres from the first point. Distances beyond the loop's length start again.
    /// </summary>
    public Vector3 At(float distance)
    {
        distance = Wrap(distance);
        var next = Array.FindIndex(starts, start => start > distance);
        var from = next < 0 ? points.Length - 1 : next - 1;
        var way = points[(from + 1) % points.Length] - points[from];
        return points[from] + Vector3.Normalize(way) * (distance - starts[from]);
    }

    /// <summary>Returns the same place as a distance between 0 and the length.</summary>
    public float Wrap(float distance) => distance - MathF.Floor(distance / Length) * Length;
}
