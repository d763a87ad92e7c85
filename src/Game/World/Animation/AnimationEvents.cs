/*
 * Routes an event name to a callback that other code has stored on this component. The name
 * arrives at OnAnimationEvent, which looks it up in a static table; the entry calls the method of
 * that name on this instance, and the method invokes its field. A name without an entry and a
 * field that is null both pass silently, so a listener sets only the fields it needs.
 * DestroyWhenAnimEnd differs: it has no field and acts on the object itself.
 */
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>
/// Forwards the events of a body's clips and timelines to callbacks. Each event has a single callback, so a new listener replaces the last.
/// </summary>
public sealed class AnimationEvents : Component, IAnimationEventReceiver
{
    /// <summary>
    /// One table serves all instances, because the delegates capture nothing and get the component
    /// as their argument. The keys are method names, so renaming a method also changes the event
    /// name that clips and timelines must send. A new event needs an entry here besides its method
    /// and field, or its name is dropped.
    /// </summary>
    static readonly Dictionary<string, Action<AnimationEvents>> events = new()
    {
        [nameof(OnEnableMeleeTrigger)] = static events => events.OnEnableMeleeTrigger(),
        [nameof(OnDisableMeleeTrigger)] = static events => events.OnDisableMeleeTrigger(),
        [nameof(OnEnableMeleeInput)] = static events => events.OnEnableMeleeInput(),
        [nameof(OnDisableMeleeInput)] = static events => events.OnDisableMeleeInput(),
        [nameof(OnEnableMoveInput)] = static events => events.OnEnableMoveInput(),
        [nameof(OnDisableMoveInput)] = static events => events.OnDisableMoveInput(),
        [nameof(OnMeleeEnd)] = static events => events.OnMeleeEnd(),
        [nameof(OnOpenDoorEnd)] = static events => events.OnOpenDoorEnd(),
        [nameof(OnEnterCarEnd)] = static events => events.OnEnterCarEnd(),
        [nameof(OnEnterCarFail)] = static events => events.OnEnterCarFail(),
        [nameof(OnChangeSeatEnd)] = static events => events.OnChangeSeatEnd(),
        [nameof(OnOpenDoor)] = static events => events.OnOpenDoor(),
        [nameof(OnPullFromVehicle)] = static events => events.OnPullFromVehicle(),
        [nameof(OnPushFromVehicle)] = static events => events.OnPushFromVehicle(),
        [nameof(OnHitByCopilot)] = static events => events.OnHitByCopilot(),
        [nameof(OnEnableInputListen)] = static events => events.OnEnableInputListen(),
        [nameof(OnDisableInputListen)] = static events => events.OnDisableInputListen(),
        [nameof(OnTimelineEnd)] = static events => events.OnTimelineEnd(),
        [nameof(OnContinueMelee)] = static events => events.OnContinueMelee(),
        [nameof(DestroyWhenAnimEnd)] = static events => events.DestroyWhenAnimEnd(),
    };

    /// <summary>
    /// A stored delegate keeps its target reachable and is called on each matching event until the
    /// field is overwritten or set to null.
    /// </summary>
    public Action? onEnableMeleeTrigger;
    public Action? onDisableMeleeTrigger;
    public Action? onEnableMeleeInput;
    public Action? onDisableMeleeInput;
    public Action? onEnableMoveInput;
    public Action? onDisableMoveInput;
    public Action? onMeleeEnd;
    public Action? onOpenDoorEnd;
    public Action? onEnterCarEnd;
    public Action? onEnterCarFail;
    public Action? onChangeSeatEnd;
    public Action? onOpenDoor;
    public Action? onPullFromVehicle;
    public Action? onPushFromVehicle;
    public Action? onHitByCopilot;
    public Action? onEnableInputListen;
    public Action? onDisableInputListen;
    public Action? onTimelineEnd;
    public Action? onContinueMelee;

    public void OnEnableMeleeTrigger() => onEnableMeleeTrigger?.Invoke();

    public void OnDisableMeleeTrigger() => onDisableMeleeTrigger?.Invoke();

    public void OnEnableMeleeInput() => onEnableMeleeInput?.Invoke();

    public void OnDisableMeleeInput() => onDisableMeleeInput?.Invoke();

    public void OnEnableMoveInput() => onEnableMoveInput?.Invoke();

    public void OnDisableMoveInput() => onDisableMoveInput?.Invoke();

    public void OnMeleeEnd() => onMeleeEnd?.Invoke();

    public void OnOpenDoorEnd() => onOpenDoorEnd?.Invoke();

    public void OnEnterCarEnd() => onEnterCarEnd?.Invoke();

    public void OnEnterCarFail() => onEnterCarFail?.Invoke();

    public void OnChangeSeatEnd() => onChangeSeatEnd?.Invoke();

    public void OnOpenDoor() => onOpenDoor?.Invoke();

    public void OnPullFromVehicle() => onPullFromVehicle?.Invoke();

    public void OnPushFromVehicle() => onPushFromVehicle?.Invoke();

    public void OnHitByCopilot() => onHitByCopilot?.Invoke();

    public void OnEnableInputListen() => onEnableInputListen?.Invoke();

    public void OnDisableInputListen() => onDisableInputListen?.Invoke();

    public void OnTimelineEnd() => onTimelineEnd?.Invoke();

    public void OnContinueMelee() => onContinueMelee?.Invoke();

    /// <summary>
    /// Needs no listener: the event alone is enough to destroy the object.
    /// </summary>
    public void DestroyWhenAnimEnd() => Object.Destroy();

    /// <summary>
    /// For example, "OnMeleeEnd" finds its entry, which calls OnMeleeEnd on this instance, which
    /// invokes onMeleeEnd if it is set. The lookup is case-sensitive, so "onMeleeEnd" finds
    /// nothing.
    /// </summary>
    void IAnimationEventReceiver.OnAnimationEvent(string name) => events.GetValueOrDefault(name)?.Invoke(this);
}
