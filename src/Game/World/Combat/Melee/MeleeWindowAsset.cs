using Engine.Animation;

namespace Veyra.World.Combat;

/// <summary>A time span of a blow in which something is possible. Raises an event on the body at its start and at its end.</summary>
public abstract class MeleeWindowAsset(Action<AnimationEvents> begin, Action<AnimationEvents>? end) : TimelineClipAsset
{
    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Window(begin, end);

    sealed class Window(Action<AnimationEvents> begin, Action<AnimationEvents>? end) : TimelineBehaviour
    {
        AnimationEvents? told;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if (told == null && (bound as SceneObject)?.Get<AnimationEvents>() is { } events)
                begin(told = events);
        }

        public override void OnClipEnd()
        {
            var events = told.Alive();
            told = null;
            if (events != null)
                end?.Invoke(events);
        }
    }
}

/// <summary>The part of a blow in which the player can walk again.</summary>
public sealed class MeleeMoveInputAsset()
    : MeleeWindowAsset(static events => events.OnEnableMoveInput(), static events => events.OnDisableMoveInput());

/// <summary>The part of a blow in which it can hit.</summary>
public sealed class MeleeTriggerAsset()
    : MeleeWindowAsset(static events => events.OnEnableMeleeTrigger(), static events => events.OnDisableMeleeTrigger());

/// <summary>The part of a blow in which the player can react with a key.</summary>
public sealed class InputListenEventAsset()
    : MeleeWindowAsset(static events => events.OnEnableInputListen(), static events => events.OnDisableInputListen());

public sealed class MeleeEndAsset() : MeleeWindowAsset(static events => events.OnMeleeEnd(), null);

/// <summary>A clip at whose end the whole blow ends.</summary>
public sealed class TimelineEndAsset() : MeleeWindowAsset(static _ => { }, static events => events.OnTimelineEnd());
