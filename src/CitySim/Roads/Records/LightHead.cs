namespace CitySim.Roads.Records;

/// <summary>
/// Housing of a traffic light with a red, a yellow and a green lamp. <c>Heading</c> is the direction in degrees in which the lamps face.
/// <c>Arm</c> is the side to which an arm with the same lamps reaches: 1 to the right, -1 to the left, or 0 if there is none.
/// </summary>
public readonly record struct LightHead(Vector3 Position, float Heading, int Arm = 1);
