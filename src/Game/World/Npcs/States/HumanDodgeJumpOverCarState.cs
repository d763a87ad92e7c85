using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>A strong NPC jumps, lets a fast car pass below, and lands behind it.</summary>
public sealed class HumanDodgeJumpOverCarState : HumanReflexSubState
{
    /// <summary>Seconds from the start of the animation until take-off.</summary>
    const float Up = 0.16f;

    /// <summary>Seconds from the start of the animation until landing.</summary>
    const float Down = 1.04f;

    /// <summary>Height of the jump in metres.</summary>
    const float Rise = 2.5f;

    /// <summary>Distance in metres that the jump leads towards the car.</summary>
    const float Ahead = 2.8f;

    /// <summary>Seconds from the start until the NPC is higher than a car.</summary>
    internal const float High = 0.36f;

    /// <summary>Height in metres of the highest car that NPCs jump over.</summary>
    internal const float Highest = 1.65f;

    float time;

    public Vehicle? Vehicle { get; set; }

    public override void OnEnter()
    {
        base.OnEnter();
        time = 0;
        var way = Vehicle.Alive() is { } vehicle ? (vehicle.Transform.Position - Owner.Transform.Position) with { Y = 0 }
            : Owner.Transform.Forward;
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
