using System.Numerics;

namespace Core;

/// <summary>Smooth movements that are independent of the frame rate.</summary>
public static class Smooth
{
    /// <summary>
    /// Returns the share of the remaining way that is covered in this time. <paramref name="speed"/> is a rate per second.
    /// </summary>
    public static float Share(float speed, float seconds) => 1 - MathF.Exp(-speed * seconds);

    /// <summary>
    /// Returns the new place of a follower whose target moves evenly from one place to another. The distance stays the same with frames of
    /// different lengths, so a running target doesn't tremble in the picture.
    /// </summary>
    public static Vector3 Follow(Vector3 follower, Vector3 before, Vector3 now, float speed, float seconds)
    {
        if (seconds <= 0 || speed <= 0)
            return follower;
        var lag = (now - before) / (seconds * speed);
        return now - lag + (follower - before + lag) * MathF.Exp(-speed * seconds);
    }

    /// <summary>
    /// Moves a value like a critically damped spring, without overshooting. <paramref name="smoothTime"/> is roughly the duration in
    /// seconds.
    /// </summary>
    public static Vector3 Damp(Vector3 current, Vector3 goal, ref Vector3 velocity, float smoothTime, float seconds)
    {
        if (seconds <= 0)
            return current;
        var omega = 2 / Math.Max(smoothTime, 0.0001f);
        var x = omega * seconds;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = current - goal;
        var step = (velocity + change * omega) * seconds;
        velocity = (velocity - step * omega) * decay;
        var result = goal + (change + step) * decay;
        if (Vector3.Dot(goal - current, result - goal) <= 0)
            return result;
        velocity = Vector3.Zero;
        return goal;
    }
}
