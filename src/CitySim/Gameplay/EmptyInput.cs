/*
 * Returns only zero or false, so BasicFlight can read its default input without null checks.
 */
namespace CitySim.Gameplay;

/// <summary>Input without any movement.</summary>
public sealed class EmptyInput : IMotionInput, ICarMotionInput
{
    public Vector3 MovementInput => default;

    public Vector3 FireInput => default;

    public bool Brake => false;

    /// <summary>
    /// Zero steering and throttle, whatever the direction.
    /// </summary>
    public Vector2 GetMovementInput(Vector3 forward) => default;
}
