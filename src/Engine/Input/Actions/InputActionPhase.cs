namespace Engine.Input;

/// <summary>The last event of an action.</summary>
public enum InputActionPhase { Canceled, Started, Performed }
