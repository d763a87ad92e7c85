namespace CitySim.Workshop;

/// <summary>
/// A line whose points can be dragged, added and removed. The way of a single parking place has the same points as those of the other
/// places, but moved: by <paramref name="shiftOf"/>, and by its own offsets.
/// </summary>
sealed class PointLine(List<Vector3> points, List<List<Vector3>>? offsets = null, int place = -1, Func<int, Vector3>? shiftOf = null)
{
    internal Vector3[] Points => [.. points.Select((point, i) => point + MoveOf(i))];

    internal void Move(int number, Vector3 point)
    {
        if (offsets == null || place < 0)
        {
            points[number] = point;
            return;
        }
        while (offsets.Count <= place)
            offsets.Add([]);
        while (offsets[place].Count < points.Count)
            offsets[place].Add(default);
        offsets[place][number] += point - points[number] - MoveOf(number);
    }

    /// <summary>Adds a point between two others. No line changes its shape.</summary>
    internal void Insert(int number, float share)
    {
        points.Insert(number, Vector3.Lerp(points[number - 1], points[number], share));
        foreach (var own in offsets ?? [])
            if (number < own.Count)
                own.Insert(number, Vector3.Lerp(own[number - 1], own[number], share));
    }

    internal void RemoveAt(int number)
    {
        points.RemoveAt(number);
        foreach (var own in offsets ?? [])
            if (number < own.Count)
                own.RemoveAt(number);
    }

    Vector3 MoveOf(int number) => (shiftOf?.Invoke(number) ?? default)
        + (place >= 0 && offsets?.ElementAtOrDefault(place) is { } own && number < own.Count ? own[number] : default);
}
