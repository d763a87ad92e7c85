namespace CitySim.Traffic.Wheels;

/// How the body of a car rests on its springs. On while it is near the player; all others glide without moving in themselves.
public struct WheelSuspension : IEnableable
{
    /// Its lean to the front and to the right in radians, and between them its lift in metres. A step ago, and now.
    public Vector3 Before, Lean;

    /// Of the lean.
    public Vector3 Speed;

    /// How much higher the ground is below each wheel than the car's own place: front left, front right, rear left, rear right.
    public Vector4 GroundBefore, Ground;

    /// Of the car a step ago.
    public float LastSpeed;
}
