using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Another player dodges with a roll.</summary>
public sealed class PedRollState : PedOnceState
{
    public override void OnEnter() => Begin(Animation.PlayFromStart(Key.IdleRoll));
}
