namespace Core.Ways;

/// Stands upright and is as wide at its foot as at its top. Heights in metres.
public readonly record struct SolidPrism(Outline Outline, float Bottom, float Top, bool IsWater);
