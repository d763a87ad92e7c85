namespace CitySim.Roads.Records;

/// <summary>
/// Housing of a traffic light with a red, a yellow and a green lamp. <c>Heading</c> is the direction in degrees in which the lamps face.
/// </summary>
public readonly record struct LightHead(Vector3 Position, float Heading);
