namespace CitySim.Workshop;

/// <summary>Settings of the lights at a single road of a crossroad. Offsets are added to those of all its lights.</summary>
public sealed class LightObjectData
{
    /// <summary>Whether the road has lamps for cars. Cars obey its light in any case.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Directions in which the lights have lamps; null for those of the segment.</summary>
    public LightPrefabType? SelectedLightPrefabType { get; set; }

    /// <summary>Side of the road on which the lights stand, seen by approaching cars; null for that of the segment.</summary>
    public LightLocation? LightLocation { get; set; }

    /// <summary>Offset of the lights in metres: away from the road, upwards and away from the crossroad.</summary>
    public Vector3 TrafficLightOffset { get; set; }

    /// <summary>Degrees by which the first light is turned, and the second one if there are two.</summary>
    public Vector2 AngleOffsets { get; set; }

    /// <summary>
    /// Whether the arm of the first light, and of the second one if there are two, reaches away from the road. Arms without an entry reach
    /// over the road.
    /// </summary>
    public List<bool> FlipAngleOffsets { get; set; } = [];

    /// <summary>Offset of the lights for people in metres: away from the road, upwards and away from the crossroad.</summary>
    public Vector3 PedestrianLightOffset { get; set; }

    /// <summary>Degrees by which the lights for people are turned.</summary>
    public float PedestrianAngleOffset { get; set; }

    internal bool IsFinite => float.IsFinite(TrafficLightOffset.Length() + AngleOffsets.Length() + PedestrianLightOffset.Length()
        + PedestrianAngleOffset);
}
