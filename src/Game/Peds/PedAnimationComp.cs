using Engine.Animation;
using Veyra.Gameplay.Lib;
using Key = Veyra.Gameplay.Config.ConfigEnum.TransitionKey;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Shows what another player does: his state as his own game reports it, and legs as fast as he goes.
public sealed class PedAnimationComp : AnimationComp
{
    const int BaseGroup = 30;

    /// Metres a second at the marks of the walking mixer, and where running ends.
    const float WalkSpeed = 1.4f, RunSpeed = 4, SprintSpeed = 5;

    /// The numbers of the states that don't simply walk.
    static readonly Dictionary<int, Key> keys = new()
    {
        [1] = Key.JumpLoopMove, [2] = Key.Falling, [4] = Key.BaseCrouchMove, [13] = Key.IdleRoll,
    };

    PedController ped = null!;
    Dictionary<Key, Transition>? transitions;

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        var speed = ped.TransformComp.Speed;
        if (!keys.TryGetValue((ped.Data?.TransformQueue?.StateId ?? 0) >> 16, out var key))
            key = speed > SprintSpeed ? Key.Sprint : Key.BaseMove;
        if (transitions == null || !transitions.TryGetValue(key, out var transition))
            return;
        var state = LayerPlayer.Play(transition);
        if (key == Key.BaseMove)
            state.Parameter = new Vector2(speed < WalkSpeed ? speed / WalkSpeed * 0.3f : Math.Min(0.3f + (speed - WalkSpeed) / (RunSpeed - WalkSpeed) * 0.4f, 0.7f), 0);
        else if (key == Key.BaseCrouchMove)
            state.Parameter = new Vector2(0, Math.Min(speed / WalkSpeed * 0.5f, 0.5f));
    }

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        ped = (PedController)owner;
        transitions = AnimationManager.TryGetAnimationConfig(BaseGroup, out var config) ? config.transitions : null;
    }

    protected override void OnClear()
    {
        base.OnClear();
        transitions = null;
    }
}
