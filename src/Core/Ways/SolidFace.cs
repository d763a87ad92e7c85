using System.Numerics;

namespace Core.Ways;

/// A triangle of a mesh, or of what doesn't stand upright.
public readonly record struct SolidFace(Vector3 A, Vector3 B, Vector3 C);
