using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// Out of the way, head over heels.
public sealed class PedRollState : PedOnceState
{
    public override void OnEnter() => Begin(Animation.PlayFromStart(Key.IdleRoll));
}
