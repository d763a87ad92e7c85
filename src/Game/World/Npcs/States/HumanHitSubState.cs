using Veyra.Config;

namespace Veyra.World.Npcs;

/// <summary>The NPC staggers after a blow.</summary>
public sealed class HumanHitSubState : HumanReflexSubState
{
    /// <summary>Seconds after which the NPC can react again.</summary>
    const float Stunned = 0.45f;

    static readonly string[] movements =
        [.. new[] { 1, 2 }.Select(static number => $"Animation/Transitions/Player/Rigidize{number}.asset")];

    public bool IsSecond { get; set; }

    public override void OnEnter()
    {
        base.OnEnter();
        Carry(-Owner.Transform.Forward * 0.15f, 0.2f);
        PlayOnce(movements[IsSecond ? 1 : 0], Stunned);
    }
}
