using System.Text.Json.Serialization;
using CitySim.Roads;

namespace CitySim.Workshop;

/// <summary>Settings for a row of parking places beside a road.</summary>
public sealed class ParkingLineSettings
{
    /// <summary>Vehicles that may use parking places, if nothing else is set.</summary>
    internal const TrafficGroupType Usual = TrafficGroupType.Default | TrafficGroupType.Taxi | TrafficGroupType.Police;

    /// <summary>
    /// Values of the presets: the angle of a place in degrees, the gap between places in metres, and the distance from the road in metres.
    /// </summary>
    static readonly Dictionary<ParkingPreset, (float Angle, float Gap, float Aside)> presets = new()
    {
        [ParkingPreset.AlongKerb] = (0, 6, 3), [ParkingPreset.Slanted] = (60, 0.6f, 3), [ParkingPreset.Across] = (90, 0.4f, 4),
    };

    /// <summary>The name of the field's own preset that the row was taken from, or under which it is kept as one.</summary>
    public string Name { get; set; } = "";

    /// <summary>Sets the angle, the gap and the distance from the road together.</summary>
    [JsonIgnore]
    public ParkingPreset Preset
    {
        get => presets.FirstOrDefault(preset => preset.Value == (PlaceAngle, ParkingPlaceSpacingOffset, Aside)).Key;
        set => (PlaceAngle, ParkingPlaceSpacingOffset, Aside) = presets.GetValueOrDefault(value, presets[ParkingPreset.AlongKerb]);
    }

    public int PlaceCount { get; set; } = 4;

    /// <summary>Size of a place in metres, across and along it.</summary>
    public Vector2 PlaceSize { get; set; } = new(2.5f, 5);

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

    /// <summary>
    /// Points of the way from the lane to the first place, in the local space of the road. The ways to the other places are moved along.
    /// Without any, and without points of the way back, both ways follow from the angle of the places.
    /// </summary>
    public List<Vector3> EnterPath { get; set; } = [];

    /// <summary>Points of the way from the first place back to the lane. Cars drive it forwards.</summary>
    public List<Vector3> ExitPath { get; set; } = [];

    /// <summary>Gap in metres between two places.</summary>
    public float ParkingPlaceSpacingOffset { get; set; } = 6;

    /// <summary>Distance in metres along the road at which the row begins.</summary>
    public float Start { get; set; } = 20;

    /// <summary>Distance in metres from the outermost lane to the places.</summary>
    public float Aside { get; set; } = 3;

    /// <summary>Whether the row is beside the lanes that lead from the end of the line to its beginning.</summary>
    public bool IsOnOtherSide { get; set; }

    /// <summary>Vehicles that may park here.</summary>
    public TrafficGroupType Groups { get; set; } = Usual;

    public float Weight { get; set; } = 0.1f;

    /// <summary>Copies the settings of another row, except for where the row begins and on which side it lies.</summary>
    internal void Take(ParkingLineSettings other)
    {
        (Name, Groups, Weight) = (other.Name, other.Groups, other.Weight);
        (PlaceCount, PlaceSize, PlaceAngle, LineAngle) = (other.PlaceCount, other.PlaceSize, other.PlaceAngle, other.LineAngle);
        (WayIn, WayOut, ParkingPlaceSpacingOffset, Aside) = (other.WayIn, other.WayOut, other.ParkingPlaceSpacingOffset, other.Aside);
    }
}
