using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Damage to health. <c>By</c> is the entity of the attacker (the driver, not the car), or 0 if there is none.</summary>
readonly record struct Harm(HarmKind Kind, double Amount, ulong By = 0)
{
    /// <summary>The shot, blow or explosion as clients see it; null for all other damage.</summary>
    internal HitData? Hit { get; init; }

    /// <summary>Describes a death by this damage to clients.</summary>
    internal SceneEvent ToKill(ulong dead) => new()
    {
        EnumType = SceneEventType.Kill,
        Kill = new KillInfo { KillerEntity = By, DeadEntity = dead, FinalHitData = Hit ?? new HitData() },
    };
}
