namespace CitySim.Roads.Records;

/// A housing with a red, a yellow and a green lamp, which look to where it is turned.
public readonly record struct LightHead(Vector3 Position, float Heading);
