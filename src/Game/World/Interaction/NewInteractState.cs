using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>The player uses an object. The object's timeline or script plays the animation, and also ends the state.</summary>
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
        // Death, a teleport or a hit may have ended the state before the interaction was complete.
        Owner.PlayerNewInteractComp.Abandon();
    }

    /// <summary>Plays an animation without a timeline, and shows it to other players.</summary>
    public void Play(string movement)
    {
        Animation.Play(movement);
        Owner.SetCurrentInteractTransitionPath(movement);
    }

    /// <summary>Adds an effect that ends with the state.</summary>
    public void AddEffect(Effect effect) => effects.Add(effect);
}
