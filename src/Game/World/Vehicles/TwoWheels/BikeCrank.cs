using System.Numerics;

namespace Veyra.World.Vehicles;

/// <summary>Pedals that turn while the rider accelerates, and stay level.</summary>
public sealed class BikeCrank : Component
{
    public Transform? CrankRoot, RightPedal, LeftPedal;

    /// <summary>Turns of the pedals per metre.</summary>
    public float CrankSpeed = 0.25f;

    /// <summary>Minimum turns of the pedals per second.</summary>
    const float Slowest = 0.5f;

    float angle;

    /// <summary>Turns the pedals. The speed is in metres per second.</summary>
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
