using System.Numerics;

namespace Veyra.World.Vehicles;

/// Pedals that turn while somebody pushes them, and stay level.
public sealed class BikeCrank : Component
{
    public Transform? CrankRoot, RightPedal, LeftPedal;

    /// Turns for each metre.
    public float CrankSpeed = 0.25f;

    /// Turns in so many seconds at rest, when somebody begins to push.
    const float Slowest = 0.5f;

    float angle;

    /// Metres a second.
    public void Turn(float throttle, float speed, float deltaTime)
    {
        if (throttle <= 0 || CrankRoot is not { } crank)
            return;
        angle = (angle + 360 * throttle * Math.Max(speed * CrankSpeed, Slowest) * deltaTime) % 360;
        crank.LocalRotation = Angles.ToRotation(new Vector3(angle, 0, 0));
        var level = Quaternion.Conjugate(crank.LocalRotation);
        if (RightPedal is { } right)
            right.LocalRotation = level;
        if (LeftPedal is { } left)
            left.LocalRotation = level;
    }
}
