namespace CitySim.Workshop;

/// What is wrong, where it is, and the number of the segment that has it.
public readonly record struct FieldFault(int Segment, Vector3 Place, string Text);
