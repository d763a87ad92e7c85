using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// Leaps up, lets a fast car pass under his feet, and stands there as before.
public sealed class HumanDodgeJumpOverCarState : HumanReflexSubState
{
    /// Seconds after which he has left the ground, and is back on it; metres that he rises, and that he goes towards the car.
    const float Up = 0.16f, Down = 1.04f, Rise = 2.5f, Ahead = 2.8f;

    /// Seconds from the leap until he is higher than a car, and the highest one that he dares.
    internal const float High = 0.36f, Highest = 1.65f;

    float time;

    public Vehicle? Vehicle { get; set; }

    public override void OnEnter()
    {
        base.OnEnter();
        time = 0;
        var way = Vehicle.Alive() is { } vehicle ? (vehicle.Transform.Position - Owner.Transform.Position) with { Y = 0 } : Owner.Transform.Forward;
        if (way.LengthSquared() > 0.01f)
        {
            Face(way);
            Carry(Vector3.Normalize(way) * Ahead, Down);
        }
        PlayOnce(Key.ReactionJumpOverCar);
    }

    public override void OnUpdate(float deltaTime)
    {
        time += deltaTime;
        var share = Math.Clamp((time - Up) / (Down - Up), 0, 1);
        Owner.TransformComp.Height = Rise * 4 * share * (1 - share);
        base.OnUpdate(deltaTime);
    }

    public override void OnExit()
    {
        Owner.TransformComp.Height = 0;
        Vehicle = null;
        base.OnExit();
    }
}
