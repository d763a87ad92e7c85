namespace CitySim.Workshop;

/// <summary>A fault in a field: the number of the segment, the place and a description.</summary>
public readonly record struct FieldFault(int Segment, Vector3 Place, string Text);
