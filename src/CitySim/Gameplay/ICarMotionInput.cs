namespace CitySim.Gameplay;

/// What the player wants at the wheel.
public interface ICarMotionInput
{
    /// Steering to the right, and throttle, both from -1 to 1, for a car that looks there.
    Vector2 GetMovementInput(Vector3 forward);

    bool Brake { get; }
}
