namespace People.Body;

/// <summary>A bone of the body at rest, from its joint to its end. <c>Radius</c> is that of the flesh around it in metres.</summary>
sealed record Bone(string Name, int Parent, Vector3 Joint, Vector3 End, float Radius);
