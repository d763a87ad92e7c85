namespace Core;

public sealed partial class FastFsm<TState, TTrigger>
{
    /// Describes one state. Every call returns itself, and a second action of a kind replaces the first.
    public readonly struct TransitionConfig(State from, FastFsm<TState, TTrigger> machine)
    {
        /// The first target of a trigger stays; a state that isn't there is no target.
        public TransitionConfig Permit(TState nextState, TTrigger trigger)
        {
            if (!from.CanTrigger(trigger) && machine.GetState(nextState) is { } next)
                from.AddTransition(next, trigger);
            return this;
        }

        public TransitionConfig OnEnter(Action? action)
        {
            from.EnterAction = action;
            return this;
        }

        public TransitionConfig OnUpdate(Action<float>? action)
        {
            from.UpdateAction = action;
            return this;
        }

        public TransitionConfig OnFixedUpdate(Action? action)
        {
            from.FixedUpdateAction = action;
            return this;
        }

        public TransitionConfig OnExit(Action? action)
        {
            from.ExitAction = action;
            return this;
        }
    }
}
