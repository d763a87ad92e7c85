namespace CitySim.Gameplay;

/// <summary>Input of the player in a car.</summary>
public interface ICarMotionInput
{
    /// <summary>
    /// Returns steering (positive to the right) and throttle, both from -1 to 1. <paramref name="forward"/> is the direction of the car.
    /// </summary>
    Vector2 GetMovementInput(Vector3 forward);

    bool Brake { get; }
}
