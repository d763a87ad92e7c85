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
    /// Saves the settings of a row of parking places as a preset under the row's name, and replaces an older preset of that name. Does
    /// nothing if the row has no name.
    /// </summary>
    public void Keep(ParkingLineSettings line)
    {
        if (string.IsNullOrWhiteSpace(line.Name))
            return;
        var preset = ParkingPresets.Find(preset => preset.Name == line.Name);
        if (preset == null)
            ParkingPresets.Add(preset = new ParkingLineSettings());
        preset.Take(line);
    }

    /// <summary>Gives a row of places the settings of the preset that follows the one with its name.</summary>
    public void TakeNextPreset(ParkingLineSettings line)
    {
        if (ParkingPresets.Count > 0)
            line.Take(ParkingPresets[(ParkingPresets.FindIndex(preset => preset.Name == line.Name) + 1) % ParkingPresets.Count]);
    }
}
