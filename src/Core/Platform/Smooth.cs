using System.Numerics;

namespace Core;

/// Ways of getting somewhere softly that look the same at every frame rate.
public static class Smooth
{
    /// The share of the way that is covered in this time at a speed given as a share of the way in a second.
    public static float Share(float speed, float seconds) => 1 - MathF.Exp(-speed * seconds);

    /// Where a follower gets to while who he follows goes evenly from one place to the next. His distance stays the same
    /// over frames of different lengths, so a runner doesn't tremble in the picture.
    public static Vector3 Follow(Vector3 follower, Vector3 before, Vector3 now, float speed, float seconds)
    {
        if (seconds <= 0 || speed <= 0)
            return follower;
        var lag = (now - before) / (seconds * speed);
        return now - lag + (follower - before + lag) * MathF.Exp(-speed * seconds);
    }

    /// A critically damped spring, which never shoots past its goal. The smooth time is about what the way takes, in seconds.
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
