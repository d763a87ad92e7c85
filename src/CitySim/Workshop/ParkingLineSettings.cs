using System.Text.Json.Serialization;
using CitySim.Roads;

namespace CitySim.Workshop;

/// A row of places beside a road.
public sealed class ParkingLineSettings
{
    /// <summary>The numbers of the presets: degrees of a place, metres between places and from the road.</summary>
    static readonly Dictionary<ParkingPreset, (float Angle, float Gap, float Aside)> presets = new()
    {
        [ParkingPreset.AlongKerb] = (0, 6, 3), [ParkingPreset.Slanted] = (60, 0.6f, 3), [ParkingPreset.Across] = (90, 0.4f, 4),
    };

    /// <summary>The name of the field's own preset that the row was taken from, or under which it is kept as one.</summary>
    public string Name { get; set; } = "";

    /// <summary>Sets the angle of the places and the room between them.</summary>
    [JsonIgnore]
    public ParkingPreset Preset
    {
        get => presets.FirstOrDefault(preset => preset.Value == (PlaceAngle, ParkingPlaceSpacingOffset, Aside)).Key;
        set => (PlaceAngle, ParkingPlaceSpacingOffset, Aside) = presets.GetValueOrDefault(value, presets[ParkingPreset.AlongKerb]);
    }

    public int PlaceCount { get; set; } = 4;

    /// Across and along a place.
    public Vector2 PlaceSize { get; set; } = new(2.5f, 5);

    /// <summary>
    /// Degrees by which each place is turned from the road: 0 along it, 90 across. Cars back out of places that aren't along the
    /// road.
    /// </summary>
    public float PlaceAngle { get; set; }

    /// <summary>Degrees by which the row leads away from the road.</summary>
    public float LineAngle { get; set; }

    /// <summary>Metres of road on which one drives into a place along it, and out again.</summary>
    public float WayIn { get; set; } = KerbWays.Approach;

    public float WayOut { get; set; } = KerbWays.Approach;

    public float ParkingPlaceSpacingOffset { get; set; } = 6;

    /// Metres along the road where it begins, and from its outermost lane to the places.
    public float Start { get; set; } = 20;

    public float Aside { get; set; } = 3;

    /// Beside those who drive from the end of the line to its beginning.
    public bool IsOnOtherSide { get; set; }

    /// Who parks there.
    public TrafficGroupType Groups { get; set; } = TrafficGroupType.Default | TrafficGroupType.Taxi | TrafficGroupType.Police;

    public float Weight { get; set; } = 0.1f;

    /// <summary>Takes over all that another row is like. Where it begins, and on which side, stays.</summary>
    internal void Take(ParkingLineSettings other)
    {
        (Name, Groups, Weight) = (other.Name, other.Groups, other.Weight);
        (PlaceCount, PlaceSize, PlaceAngle, LineAngle) = (other.PlaceCount, other.PlaceSize, other.PlaceAngle, other.LineAngle);
        (WayIn, WayOut, ParkingPlaceSpacingOffset, Aside) = (other.WayIn, other.WayOut, other.ParkingPlaceSpacingOffset, other.Aside);
    }
}
