/*
 * Stores one state's callbacks and outgoing transitions; it only looks up a trigger's target,
 * while the machine does the switching and calls the exit and enter actions.
 */
namespace Core;

public sealed partial class FastFsm<TState, TTrigger>
{
    public sealed class State(TState owner)
    {
        public readonly TState owner = owner;

        readonly List<(State To, TTrigger Trigger)> transitions = [];
        internal Action? EnterAction;
        internal Action? ExitAction;
        internal Action<float>? UpdateAction;
        internal Action? FixedUpdateAction;

        /// <summary>Returns the target of the first transition with this trigger, or null.</summary>
        public State? Fire(TTrigger trigger)
        {
            // A linear scan in insertion order, so the earliest entry wins when a trigger occurs
            // twice.
            foreach (var transition in transitions)
                if (EqualityComparer<TTrigger>.Default.Equals(transition.Trigger, trigger))
                    return transition.To;
            return null;
        }

        public bool CanTrigger(TTrigger trigger) => Fire(trigger) != null;

        /// <summary>
        /// Doesn't look for duplicates itself; Permit asks CanTrigger first, which keeps one target
        /// per trigger.
        /// </summary>
        public void AddTransition(State to, TTrigger trigger) => transitions.Add((to, trigger));

        internal void OnEnter() => EnterAction?.Invoke();

        internal void OnExit() => ExitAction?.Invoke();

        internal void OnUpdate(float deltaTime) => UpdateAction?.Invoke(deltaTime);

        internal void OnFixedUpdate() => FixedUpdateAction?.Invoke();
    }
}
