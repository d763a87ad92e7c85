namespace Engine.Drawing;

/// <summary>A material with its property values at the time when the frame was collected.</summary>
readonly record struct MaterialUse(Material Material, ValueRange Values);
