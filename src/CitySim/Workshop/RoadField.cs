using Engine.Assets;

namespace CitySim.Workshop;

/// <summary>A hand-made area with roads and footpaths.</summary>
public sealed class RoadField : DataAsset
{
    public List<RoadSegmentCreator> Segments { get; set; } = [];

    public List<Footpath> Footpaths { get; set; } = [];

    /// <summary>Rows of places that were kept under a name, for other roads of the field.</summary>
    public List<ParkingLineSettings> ParkingPresets { get; set; } = [];

    /// <summary>Keeps what a row of places is like under its name, in place of the preset that had it. A row without a name isn't kept.</summary>
    public void Keep(ParkingLineSettings line)
    {
        if (string.IsNullOrWhiteSpace(line.Name))
            return;
        var preset = ParkingPresets.Find(preset => preset.Name == line.Name);
        if (preset == null)
            ParkingPresets.Add(preset = new ParkingLineSettings());
        preset.Take(line);
    }

    /// <summary>Makes a row of places like the preset after the one that it was taken from.</summary>
    public void TakeNextPreset(ParkingLineSettings line)
    {
        if (ParkingPresets.Count > 0)
            line.Take(ParkingPresets[(ParkingPresets.FindIndex(preset => preset.Name == line.Name) + 1) % ParkingPresets.Count]);
    }
}
