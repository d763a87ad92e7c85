namespace CitySim.Gameplay;

/// <summary>
/// Input of the player on foot. Movement is x to the right and z ahead. Fire input is a direction, or a place on the ground when aiming
/// with the mouse.
/// </summary>
public interface IMotionInput
{
    Vector3 MovementInput { get; }

    Vector3 FireInput { get; }
}
