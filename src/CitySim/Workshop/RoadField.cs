using Engine.Assets;

namespace CitySim.Workshop;

/// <summary>A hand-made area with roads and footpaths.</summary>
public sealed class RoadField : DataAsset
{
    public List<RoadSegmentCreator> Segments { get; set; } = [];

    public List<Footpath> Footpaths { get; set; } = [];

    /// <summary>Named settings of rows of parking places, for reuse on other roads of the field.</summary>
    public List<ParkingLineSettings> ParkingPresets { get; set; } = [];

    /// <summary>
    /// Adds a way across a custom crossroad, from the road at which the line begins. Returns false if there is no road with such an end.
    /// </summary>
    public bool AddPath(IReadOnlyList<Vector3> line)
    {
        const float reach = 12;
        var (segment, end) = CustomEnds.Where(one => one.End.LanesIn > 0).OrderBy(one => Away(one, line[0])).FirstOrDefault();
        if (segment == null || line.Count < 2 || Away((segment, end), line[0]) > reach)
            return false;
        end.Paths.Add(new PathData { Waypoints = [.. line.Select(segment.PointAt)] });
        return true;

        static float Away((RoadSegmentCreator Segment, SegmentEnd End) one, Vector3 place) =>
            Vector3.Distance(one.Segment.PlaceOf(one.End.Position), place);
    }

    /// <summary>Removes the last way across a custom crossroad that has a point near this place. Returns false if there is none.</summary>
    public bool RemovePath(Vector3 place)
    {
        const float reach = 4;
        foreach (var (segment, end) in CustomEnds)
            if (end.Paths.FindLastIndex(path => path.Waypoints.Exists(point => Vector3.Distance(segment.PlaceOf(point), place) < reach))
                is >= 0 and var number)
            {
                end.Paths.RemoveAt(number);
                return true;
            }
        return false;
    }

    IEnumerable<(RoadSegmentCreator Segment, SegmentEnd End)> CustomEnds => Segments.Where(static segment => segment.HasOwnEnds)
        .SelectMany(static segment => segment.Ends.Select(end => (segment, end)));

    /// <summary>
    /// Saves the settings of a row of parking places as a preset under the row's name, and replaces an older preset of that name. Does
    /// nothing if the row has no name.
    /// </summary>
    public void Keep(ParkingRow line)
    {
        if (string.IsNullOrWhiteSpace(line.Name))
            return;
        var preset = ParkingPresets.Find(preset => preset.Name == line.Name);
        if (preset == null)
            ParkingPresets.Add(preset = new ParkingLineSettings());
        preset.Take(line);
    }

    /// <summary>Gives a row of places the settings of the preset that follows the one with its name.</summary>
    public void TakeNextPreset(ParkingRow line)
    {
        if (ParkingPresets.Count > 0)
            line.Take(ParkingPresets[(ParkingPresets.FindIndex(preset => preset.Name == line.Name) + 1) % ParkingPresets.Count]);
    }
}
