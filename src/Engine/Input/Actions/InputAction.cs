using System.Text.Json;

namespace Engine.Input;

/// <summary>An action of the player, with events when it starts, is performed and ends. A disabled action reads zero.</summary>
public sealed class InputAction
{
    const float PressPoint = 0.5f;
    const float HoldTime = 0.4f;
    const float TapTime = 0.2f;

    readonly InputBinding[] bindings;
    readonly string? interaction;
    readonly bool checksInitialState;
    bool isEnabled;
    bool waitsForRelease;
    bool isDown;
    bool isPerformed;
    string? running;
    double pressedAt;

    internal InputAction(InputActionMap map, JsonElement json)
    {
        Map = map;
        Name = json.GetProperty("name").GetString()!;
        Type = Enum.Parse<InputActionType>(json.GetProperty("type").GetString()!);
        checksInitialState = json.TryGetProperty("initialStateCheck", out _);
        interaction = json.TryGetProperty("interaction", out var own) ? own.GetString() : null;
        bindings = [.. json.GetProperty("bindings").EnumerateArray().Select(InputBinding.Parse).OfType<InputBinding>()];
    }

    public event Action<InputAction>? Started;

    public event Action<InputAction>? Performed;

    public event Action<InputAction>? Canceled;

    /// <summary>Called for each change of <see cref="Phase"/>.</summary>
    public event Action<InputAction>? Changed;

    /// <summary>Called when the action is enabled or disabled.</summary>
    public event Action? Switched;

    public InputActionPhase Phase { get; private set; }

    public InputActionMap Map { get; }

    public string Name { get; }

    public InputActionType Type { get; }

    /// <summary>Current value. Actions with a single number have it in X.</summary>
    public Vector2 Value { get; private set; }

    public bool IsPressed => isDown;

    /// <summary>The button of the gamepad that triggers the action, and whether it must be held for that; null if there is none.</summary>
    public (PadButton Button, bool IsHeld)? OnPads => Array.Find(bindings, static binding => binding.Button != null) is { } binding
        ? (binding.Button!.Value, binding.Interaction?.StartsWith("Hold", StringComparison.Ordinal) == true) : null;

    /// <summary>The keys and buttons that no other action hears while this one is enabled.</summary>
    internal IEnumerable<Control> OwnControls =>
        bindings.Where(static binding => binding.IsAlone).Select(static binding => binding.Control!);

    /// <summary>
    /// Enables or disables the action. If its control is held at that moment, the action waits for the next press, unless it has an initial
    /// state check.
    /// </summary>
    public bool IsEnabled
    {
        get => isEnabled;
        set
        {
            if (isEnabled == value)
                return;
            isEnabled = value;
            if (value)
                waitsForRelease = !checksInitialState && Read(out _).LengthSquared() > 0;
            else
                Release();
            Switched?.Invoke();
        }
    }

    internal void Update()
    {
        if (!isEnabled)
            return;
        var value = Read(out var binding);
        if (waitsForRelease)
        {
            waitsForRelease = value.LengthSquared() > 0;
            return;
        }
        if (Type == InputActionType.Button)
            Press(value, binding);
        else
            Follow(value);
    }

    /// <summary>Returns the value of the binding that is moved furthest.</summary>
    Vector2 Read(out InputBinding? most)
    {
        var best = Vector2.Zero;
        var length = 0f;
        most = null;
        foreach (var binding in bindings)
        {
            var value = binding.Read();
            if (value.LengthSquared() <= length)
                continue;
            best = value;
            length = value.LengthSquared();
            most = binding;
        }
        return best;
    }

    void Follow(Vector2 value)
    {
        if (value == Value && (value == Vector2.Zero || bindings is not [{ IsMovement: true }, ..]))
            return;
        var wasAtRest = Value == Vector2.Zero;
        Value = value;
        isDown = value != Vector2.Zero;
        if (wasAtRest)
            Tell(InputActionPhase.Started);
        if (isDown || Type == InputActionType.PassThrough)
            Tell(InputActionPhase.Performed);
        if (!isDown)
            Tell(InputActionPhase.Canceled);
    }

    void Press(Vector2 value, InputBinding? binding)
    {
        Value = value;
        var down = value.X >= PressPoint;
        if (down && !isDown)
        {
            isDown = true;
            isPerformed = false;
            pressedAt = Time.UnscaledNow;
            running = binding?.Interaction ?? interaction;
            Tell(InputActionPhase.Started);
            if (!WaitsFor("Hold") && !WaitsFor("Tap") && !WaitsFor("Press(behavior=1)"))
                Perform();
        }
        else if (down && !isPerformed && WaitsFor("Hold") && Time.UnscaledNow
            - pressedAt >= InputBinding.Parameter(running!, "duration", HoldTime))
            Perform();
        else if (!down && isDown)
        {
            isDown = false;
            if (!isPerformed && (WaitsFor("Press(behavior=1)") || WaitsFor("Tap")
                && Time.UnscaledNow - pressedAt <= InputBinding.Parameter(running!, "duration", TapTime)))
                Perform();
            Tell(InputActionPhase.Canceled);
        }
    }

    bool WaitsFor(string kind) => running?.StartsWith(kind, StringComparison.Ordinal) == true;

    void Perform()
    {
        isPerformed = true;
        Tell(InputActionPhase.Performed);
    }

    void Release()
    {
        var wasActive = isDown;
        Value = Vector2.Zero;
        isDown = false;
        waitsForRelease = false;
        if (wasActive)
            Tell(InputActionPhase.Canceled);
    }

    void Tell(InputActionPhase phase)
    {
        Phase = phase;
        (phase switch { InputActionPhase.Started => Started, InputActionPhase.Performed => Performed, _ => Canceled })?.Invoke(this);
        Changed?.Invoke(this);
    }
}
