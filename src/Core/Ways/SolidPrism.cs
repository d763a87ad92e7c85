namespace Core.Ways;

/// <summary>An upright solid with the same outline at every height. Heights are in metres.</summary>
public readonly record struct SolidPrism(Outline Outline, float Bottom, float Top, bool IsWater);
