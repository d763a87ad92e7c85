using Veyra.Config;

namespace Veyra.World.Npcs;

/// A blow makes him stagger where he stands.
public sealed class HumanHitSubState : HumanReflexSubState
{
    /// Seconds after which he can do something else again.
    const float Stunned = 0.45f;

    static readonly string[] movements = [.. new[] { 1, 2 }.Select(static number => $"Animation/Transitions/Player/Rigidize{number}.asset")];

    public bool IsSecond { get; set; }

    public override void OnEnter()
    {
        base.OnEnter();
        Carry(-Owner.Transform.Forward * 0.15f, 0.2f);
        PlayOnce(movements[IsSecond ? 1 : 0], Stunned);
    }
}
