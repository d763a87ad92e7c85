namespace Engine.Input;

public enum InputActionType
{
    /// <summary>The action is performed when its control is pressed.</summary>
    Button,

    /// <summary>The action has the value of the control that is moved furthest.</summary>
    Value,

    /// <summary>The action reports every change of its controls, also the return to zero.</summary>
    PassThrough,
}
