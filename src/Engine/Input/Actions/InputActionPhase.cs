namespace Engine.Input;

/// What an action tells last.
public enum InputActionPhase { Canceled, Started, Performed }
