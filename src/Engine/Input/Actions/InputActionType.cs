namespace Engine.Input;

public enum InputActionType
{
    /// Performed when its control is pressed.
    Button,

    /// Carries the value of the control that is moved most.
    Value,

    /// Tells every change of any of its controls.
    PassThrough,
}
