using System.Text.Json.Serialization;
using CitySim.Roads;

namespace CitySim.Workshop;

/// <summary>
/// A row of parking places. The ways to and from them can lead through given points, in the local space of the road. Otherwise, they follow
/// from the places.
/// </summary>
public abstract class ParkingRow
{
    /// <summary>The name of the field's own preset that the row was taken from, or under which it is kept as one.</summary>
    public string Name { get; set; } = "";

    public int PlaceCount { get; set; } = 4;

    /// <summary>Size of a place in metres, across and along it.</summary>
    public Vector2 PlaceSize { get; set; } = new(2.5f, 5);

    /// <summary>Gap in metres between two places.</summary>
    public float ParkingPlaceSpacingOffset { get; set; }

    /// <summary>Vehicles that may park here.</summary>
    public TrafficGroupType Groups { get; set; } = TrafficGroupType.Default | TrafficGroupType.Taxi | TrafficGroupType.Police;

    public float Weight { get; set; } = 0.1f;

    /// <summary>Whether people get in and out at the places. Otherwise, drivers stay in their cars.</summary>
    public bool AddParkingPedestrianNodes { get; set; } = true;

    /// <summary>Points of the way from the road to the first place. The ways to the other places are moved along.</summary>
    public List<Vector3> EnterPath { get; set; } = [];

    /// <summary>Points of the way from the first place back to the road. Cars drive it forwards.</summary>
    public List<Vector3> ExitPath { get; set; } = [];

    /// <summary>For each place, the distances by which the points of its way in are moved. Places without an entry have none.</summary>
    public List<List<Vector3>> EnterPathOffsets { get; set; } = [];

    /// <summary>The same for the ways out.</summary>
    public List<List<Vector3>> ExitPathOffsets { get; set; } = [];

    /// <summary>Number of the place whose ways can be dragged, from 1 on; 0 for the ways of all places together.</summary>
    [JsonIgnore, ShowIf(nameof(HasPoints))]
    public int SelectedPlace { get; set; }

    public bool HasPoints => EnterPath.Count + ExitPath.Count > 0;

    internal bool IsSound => PlaceCount is >= 0 and <= 200 && PlaceSize is { X: > 1 and < 50, Y: > 1 and < 50 }
        && float.IsFinite(ParkingPlaceSpacingOffset)
        && EnterPath.Concat(ExitPath).Concat(EnterPathOffsets.Concat(ExitPathOffsets).SelectMany(static place => place))
            .All(static point => float.IsFinite(point.Length()));

    /// <summary>Moves the ways of the selected place, or of all places if none is selected, back in line with the first ones.</summary>
    public void ResetOffsets()
    {
        foreach (var offsets in new[] { EnterPathOffsets, ExitPathOffsets })
            if (SelectedPlace == 0)
                offsets.Clear();
            else if (offsets.CheckIndexValid(SelectedPlace - 1))
                offsets[SelectedPlace - 1] = [];
    }

    /// <summary>The ways whose points can be dragged.</summary>
    internal IEnumerable<PointLine> Lines =>
        SelectedPlace == 0 ? [new PointLine(EnterPath, EnterPathOffsets), new PointLine(ExitPath, ExitPathOffsets)]
        : ShiftOf(SelectedPlace - 1) == null ? [] : [WayOf(SelectedPlace - 1, isExit: false), WayOf(SelectedPlace - 1, isExit: true)];

    /// <summary>Returns the way to a place, or from it.</summary>
    internal PointLine WayOf(int place, bool isExit) =>
        new(isExit ? ExitPath : EnterPath, isExit ? ExitPathOffsets : EnterPathOffsets, place,
            point => IsShared(point, isExit) ? default : ShiftOf(place) ?? default);

    /// <summary>Replaces the ways of all places.</summary>
    internal void Lead(List<Vector3> enter, List<Vector3> exit) =>
        (EnterPath, ExitPath, EnterPathOffsets, ExitPathOffsets, SelectedPlace) = (enter, exit, [], [], 0);

    /// <summary>Copies the settings of another row, except for where it lies.</summary>
    internal virtual void Take(ParkingRow other)
    {
        (Name, Groups, Weight, AddParkingPedestrianNodes) = (other.Name, other.Groups, other.Weight, other.AddParkingPedestrianNodes);
        (PlaceCount, PlaceSize, ParkingPlaceSpacingOffset) = (other.PlaceCount, other.PlaceSize, other.ParkingPlaceSpacingOffset);
    }

    /// <summary>Returns the distance from the first place to another one, or null if there aren't so many.</summary>
    internal abstract Vector3? ShiftOf(int place);

    /// <summary>Returns whether the ways of all places lead through the same point, instead of being moved along.</summary>
    internal virtual bool IsShared(int point, bool isExit) => false;
}
