using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>Place and size of a crosswalk.</summary>
/// <param name="Offset">Offset in metres of its ends: from the kerb onto the pavement, upwards, and away from the crossroad.</param>
/// <param name="Shape">Shape of the area at each end to which people walk.</param>
/// <param name="Width">Half its width in metres.</param>
/// <param name="Height">Half the length in metres of the area at each end. Only used for rectangles.</param>
readonly record struct CrosswalkSettings(Vector3 Offset, NodeShape Shape, float Width, float Height)
{
    internal bool IsSound => Width is > 0 and <= 10 && Height is > 0 and <= 10 && Offset.X is >= 0 and <= 10
        && Math.Abs(Offset.Y) <= 10 && Math.Abs(Offset.Z) <= 20;
}
