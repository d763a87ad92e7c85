using System.Text.Json.Serialization;

namespace CitySim.Workshop;

/// <summary>Settings for a row of parking places beside a road.</summary>
public sealed class ParkingLineSettings : ParkingRow
{
    /// <summary>
    /// Values of the presets: the angle of a place in degrees, the gap between places in metres, and the distance from the road in metres.
    /// </summary>
    static readonly Dictionary<ParkingPreset, (float Angle, float Gap, float Aside)> presets = new()
    {
        [ParkingPreset.AlongKerb] = (0, 6, 3), [ParkingPreset.Slanted] = (60, 0.6f, 3), [ParkingPreset.Across] = (90, 0.4f, 4),
    };

    public ParkingLineSettings() => ParkingPlaceSpacingOffset = 6;

    /// <summary>Sets the angle, the gap and the distance from the road together.</summary>
    [JsonIgnore]
    public ParkingPreset Preset
    {
        get => presets.FirstOrDefault(preset => preset.Value == (PlaceAngle, ParkingPlaceSpacingOffset, Aside)).Key;
        set => (PlaceAngle, ParkingPlaceSpacingOffset, Aside) = presets.GetValueOrDefault(value, presets[ParkingPreset.AlongKerb]);
    }

    /// <summary>
    /// Angle in degrees between each place and the road, from 0 (parallel) to 90 (across). Cars reverse out of places that aren't parallel.
    /// </summary>
    public float PlaceAngle { get; set; }

    /// <summary>Angle in degrees by which the row leads away from the road.</summary>
    public float LineAngle { get; set; }

    /// <summary>Length of road in metres on which a car drives into a parallel place.</summary>
    public float WayIn { get; set; } = KerbWays.Approach;

    /// <summary>Length of road in metres on which a car drives out of a parallel place.</summary>
    public float WayOut { get; set; } = KerbWays.Approach;

    /// <summary>Distance in metres along the road at which the row begins.</summary>
    public float Start { get; set; } = 20;

    /// <summary>Distance in metres from the outermost lane to the places.</summary>
    public float Aside { get; set; } = 3;

    /// <summary>Whether the row is beside the lanes that lead from the end of the line to its beginning.</summary>
    public bool IsOnOtherSide { get; set; }

    /// <summary>
    /// Distances from the first place to each place, in the local space of the road. The places follow its bends, so the builder writes
    /// them here.
    /// </summary>
    internal List<Vector3> Shifts { get; } = [];

    internal override Vector3? ShiftOf(int place) => place >= 0 && place < Shifts.Count ? Shifts[place] : null;

    internal override void Take(ParkingRow other)
    {
        base.Take(other);
        if (other is ParkingLineSettings road)
            (PlaceAngle, LineAngle, WayIn, WayOut, Aside) = (road.PlaceAngle, road.LineAngle, road.WayIn, road.WayOut, road.Aside);
    }
}
