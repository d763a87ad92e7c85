using Engine.Input;

namespace Veyra.World.Interaction;

/// <summary>
/// Lets a script hear one of the player's keys: when it goes down and up, and in each frame between. The script calls Update and
/// Dispose.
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

    /// <summary>What the key or the stick said when it went down.</summary>
    public System.Numerics.Vector2 Value { get; private set; }

    /// <summary>Seconds since it went down.</summary>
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
