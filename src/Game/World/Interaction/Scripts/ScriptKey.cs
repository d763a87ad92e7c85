using Engine.Input;

namespace Veyra.World.Interaction;

/// <summary>
/// Reports one of the player's keys to a script: when it goes down, while it is held, and when it goes up. The script must call Update each
/// frame, and Dispose at the end.
/// </summary>
public sealed class ScriptKey : IDisposable
{
    readonly InputAction action;
    double downAt;

    public ScriptKey(InputAction action)
    {
        this.action = action;
        action.Performed += OnDown;
        action.Canceled += OnUp;
    }

    public Action? Down, Pressed, Up;

    /// <summary>Value of the key or stick at the moment it went down.</summary>
    public System.Numerics.Vector2 Value { get; private set; }

    /// <summary>Seconds since the key went down.</summary>
    public double Duration => Time.Now - downAt;

    public bool IsPressed { get; private set; }

    public void Update()
    {
        if (IsPressed)
            Pressed?.Invoke();
    }

    public void Dispose()
    {
        action.Performed -= OnDown;
        action.Canceled -= OnUp;
        IsPressed = false;
    }

    void OnDown(InputAction pressed)
    {
        (IsPressed, Value, downAt) = (true, pressed.Value, Time.Now);
        Down?.Invoke();
    }

    void OnUp(InputAction released)
    {
        if (!IsPressed)
            return;
        IsPressed = false;
        Up?.Invoke();
    }
}
