using Engine.Assets;

namespace Veyra.World.Vehicles;

/// A way of driving straight at something, without lanes. Speed and steering are the products of two curves each: by the way to it, where 1 is
/// `farAway` metres, and by the angle to it, where 1 is behind the car. The car backs up where both curves of the speed are below 0.
public sealed class VehicleDriverStyleData : DataAsset
{
    public float farAway = 28;

    /// Metres from its target within which it slows down.
    public float slowdown = 10;

    /// Metres a second that it is faster than what it follows.
    public float faster = 10;

    public Curve distanceSpeed = new([new(0, 1)]), dirSpeed = new([new(0, 1)]), distanceSteer = new([new(0, 1)]);
    public Curve dirSteer = new([new(-1, -1), new(1, 1)]);

    /// Degrees to the right. Shares of the greatest speed and of the full lock.
    internal (float Speed, float Steer) Drive(float distance, float angle)
    {
        var (way, turn) = (distance / farAway, angle / 180);
        var (byWay, byTurn) = (distanceSpeed.Evaluate(way), dirSpeed.Evaluate(turn));
        var speed = MathF.Abs(byWay * byTurn) * Math.Clamp(distance / slowdown + 0.1f, 0, 1);
        var steer = dirSteer.Evaluate(turn) * distanceSteer.Evaluate(way);
        // Its nose swings the other way while it rolls back.
        return byWay < 0 && byTurn < 0 ? (-speed, -steer) : (speed, steer);
    }
}
