using System.Numerics;

namespace Core;

/// From a point in a direction of length 1.
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}
