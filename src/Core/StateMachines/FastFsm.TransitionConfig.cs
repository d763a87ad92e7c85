namespace Core;

public sealed partial class FastFsm<TState, TTrigger>
{
    /// <summary>Configures one state. Each method returns the same object; a second action of the same kind replaces the first.</summary>
    public readonly struct TransitionConfig(State from, FastFsm<TState, TTrigger> machine)
    {
        /// <summary>Adds a transition. Has no effect if the trigger already has a target or the target doesn't exist.</summary>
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
