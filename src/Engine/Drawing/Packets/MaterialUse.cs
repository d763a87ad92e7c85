namespace Engine.Drawing;

/// A material as it was when the frame was collected.
readonly record struct MaterialUse(Material Material, ValueRange Values);
