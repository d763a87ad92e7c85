namespace CitySim.Workshop;

/// <summary>Settings of the lights at a single road of a crossroad. Offsets are added to those of all its lights.</summary>
public sealed class LightObjectData
{
    /// <summary>Whether the road has lamps for cars. Cars obey its light in any case.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Side of the road on which the lights stand, seen by approaching cars.</summary>
    public LightLocation LightLocation { get; set; }

    /// <summary>Offset of the lights in metres: away from the road, upwards and away from the crossroad.</summary>
    public Vector3 TrafficLightOffset { get; set; }

    /// <summary>Degrees by which the first light is turned, and the second one if there are two.</summary>
    public Vector2 AngleOffsets { get; set; }

    /// <summary>Offset of the lights for people in metres: away from the road, upwards and away from the crossroad.</summary>
    public Vector3 PedestrianLightOffset { get; set; }

    /// <summary>Degrees by which the lights for people are turned.</summary>
    public float PedestrianAngleOffset { get; set; }

    internal bool IsFinite => float.IsFinite(TrafficLightOffset.Length() + AngleOffsets.Length() + PedestrianLightOffset.Length()
        + PedestrianAngleOffset);
}
