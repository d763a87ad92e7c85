using Engine.Assets;

namespace Veyra.World.Vehicles;

/// <summary>
/// A style of driving straight towards a target. Speed and steering are each the product of two curves: one by distance, where 1 stands for
/// <see cref="farAway"/>, and one by angle, where 1 is behind the car. If both curves for the speed are negative, the car reverses.
/// </summary>
public sealed class VehicleDriverStyleData : DataAsset
{
    public float farAway = 28;

    /// <summary>Distance in metres to the target within which the car slows down.</summary>
    public float slowdown = 10;

    /// <summary>Metres per second that are added to the target's speed, so that the car catches up.</summary>
    public float faster = 10;

    public Curve distanceSpeed = new([new(0, 1)]), dirSpeed = new([new(0, 1)]), distanceSteer = new([new(0, 1)]);
    public Curve dirSteer = new([new(-1, -1), new(1, 1)]);

    /// <summary>
    /// Returns the speed and the steering, as shares of their maximum, for a target at this distance in metres and this angle in degrees to
    /// the right.
    /// </summary>
    internal (float Speed, float Steer) Drive(float distance, float angle)
    {
        var (way, turn) = (distance / farAway, angle / 180);
        var (byWay, byTurn) = (distanceSpeed.Evaluate(way), dirSpeed.Evaluate(turn));
        var speed = MathF.Abs(byWay * byTurn) * Math.Clamp(distance / slowdown + 0.1f, 0, 1);
        var steer = dirSteer.Evaluate(turn) * distanceSteer.Evaluate(way);
        // In reverse, the steering is mirrored.
        return byWay < 0 && byTurn < 0 ? (-speed, -steer) : (speed, steer);
    }
}
