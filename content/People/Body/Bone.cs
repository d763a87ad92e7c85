namespace People.Body;

/// From its joint to its end, as the body stands at rest; Radius is that of the flesh around it.
sealed record Bone(string Name, int Parent, Vector3 Joint, Vector3 End, float Radius);
