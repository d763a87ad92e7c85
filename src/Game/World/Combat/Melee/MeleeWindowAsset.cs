using Engine.Animation;

namespace Veyra.World.Combat;

/// A stretch of a blow in which something is possible; the body hears when it begins and when it ends.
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

/// He can walk on.
public sealed class MeleeMoveInputAsset() : MeleeWindowAsset(static events => events.OnEnableMoveInput(), static events => events.OnDisableMoveInput());

/// The blow can meet.
public sealed class MeleeTriggerAsset()
    : MeleeWindowAsset(static events => events.OnEnableMeleeTrigger(), static events => events.OnDisableMeleeTrigger());

/// <summary>He may answer by a key.</summary>
public sealed class InputListenEventAsset()
    : MeleeWindowAsset(static events => events.OnEnableInputListen(), static events => events.OnDisableInputListen());

public sealed class MeleeEndAsset() : MeleeWindowAsset(static events => events.OnMeleeEnd(), null);

/// All of it is over when this one is left.
public sealed class TimelineEndAsset() : MeleeWindowAsset(static _ => { }, static events => events.OnTimelineEnd());
