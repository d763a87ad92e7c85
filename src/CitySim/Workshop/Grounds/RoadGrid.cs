namespace CitySim.Workshop.Grounds;

/// <summary>
/// Creates a square grid of roads around the middle of a field, with bends at its corners, three-way crossroads at its edges and four-way
/// ones inside.
/// </summary>
public static class RoadGrid
{
    public static RoadField Make(RoadGridSettings settings)
    {
        var (field, last) = (new RoadField(), settings.SquareCount - 1);
        for (var x = 0; x <= last; x++)
            for (var z = 0; z <= last; z++)
            {
                var isCorner = x == 0 | x == last && z == 0 | z == last;
                var isEdge = x == 0 || x == last || z == 0 || z == last;
                var segment = isCorner ? MakeBend(settings.LaneCount)
                    : new RoadSegmentCreator { DirectionCount = isEdge ? 3 : 4, LaneCount = settings.LaneCount };
                segment.Heading = QuarterTurns(x, z, last, isCorner) * 90;
                segment.Position = new Vector3(x - last / 2f, 0, z - last / 2f) * settings.CreateOffset;
                segment.AddPedestrianNodes = settings.PedestrianSupported;
                field.Segments.Add(segment);
            }
        return field;
    }

    /// <summary>
    /// Returns the rotation in quarter turns. Unrotated bends have roads to -x and -z, and unrotated three-way crossroads to all sides but
    /// +x.
    /// </summary>
    static int QuarterTurns(int x, int z, int last, bool isCorner) => isCorner
        ? (x, z) == (0, 0) ? 2 : z == 0 ? 1 : x == 0 ? 3 : 0
        : z == last ? 3 : x == 0 ? 2 : z == 0 ? 1 : 0;

    static RoadSegmentCreator MakeBend(int lanes) => new()
    {
        RoadSegmentType = RoadSegmentType.CustomSegment, LaneCount = lanes,
        Ends = [.. new[] { (new Vector3(0, 0, -12), 180), (new Vector3(-12, 0, 0), 270) }.Select(end =>
            new SegmentEnd { Position = end.Item1, Heading = end.Item2, LanesIn = lanes, LanesOut = lanes, HasCrosswalk = false })],
    };
}
