namespace CitySim.Gameplay;

/// What the player wants on foot: x to the right and z ahead. To fire is a direction, or with a mouse a place on the ground.
public interface IMotionInput
{
    Vector3 MovementInput { get; }

    Vector3 FireInput { get; }
}
