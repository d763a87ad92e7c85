using Veyra.Config;

namespace Veyra.World.Interaction;

/// The player works at a thing. What he does, its timeline shows; who has begun it also ends it.
public sealed class NewInteractState : StillStateBase
{
    readonly List<Effect> effects = [];

    public override void OnEnter()
    {
        base.OnEnter();
        Input.SetCanOpenPhone(false);
        Animation.Play(ConfigEnum.TransitionKey.BaseMove);
        Animation.SetParameter(ConfigEnum.TransitionKey.BaseMove, default);
    }

    public override void OnExit()
    {
        base.OnExit();
        Owner.SetCurrentInteractTransitionPath(null);
        foreach (var effect in effects)
            EffectManager.Free(effect);
        effects.Clear();
        // Death, a teleport or a hit may have taken him away from it.
        Owner.PlayerNewInteractComp.Cancel();
    }

    /// Without a timeline: others see it, too.
    public void Play(string movement)
    {
        Animation.Play(movement);
        Owner.SetCurrentInteractTransitionPath(movement);
    }

    /// Ends with what he does.
    public void AddEffect(Effect effect) => effects.Add(effect);
}
