namespace CitySim.Gameplay;

/// Drives where a stick points, as the world is seen from above: what lies behind is reached backwards.
public sealed class TopDownCarMotionInput(Func<Vector3> stick) : ICarMotionInput
{
    /// Degrees from the car's nose: to the end of its steering, and up to which it drives forwards.
    const float MaxRotateAngle = 90, MaxForwardAngle = 100;

    public bool Brake { get; set; }

    public Vector2 GetMovementInput(Vector3 forward)
    {
        var way = stick();
        if (way == default)
            return default;
        var angle = AngleBetween(forward, way);
        var isForwards = MathF.Abs(angle) < MaxForwardAngle;
        if (!isForwards)
            angle = -AngleBetween(-forward, way);
        return new Vector2(Math.Clamp(angle / MaxRotateAngle, -1, 1), isForwards ? way.Length() : -way.Length());
    }

    /// Above 0 to the right.
    static float AngleBetween(Vector3 from, Vector3 to) =>
        MathF.Atan2(to.X * from.Z - to.Z * from.X, to.X * from.X + to.Z * from.Z) * Angles.ToDegrees;
}
