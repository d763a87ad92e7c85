using System.Numerics;

namespace Core.Ways;

/// <summary>A triangle of a solid object that isn't an upright prism.</summary>
public readonly record struct SolidFace(Vector3 A, Vector3 B, Vector3 C);
