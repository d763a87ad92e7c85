using System.Globalization;
using System.Text.Json;

namespace Engine.Input;

/// <summary>Connects an action to one control, or to several that form one value together.</summary>
sealed class InputBinding
{
    readonly Func<Vector2> read;

    InputBinding(Func<Vector2> read, Control? control = null)
    {
        this.read = read;
        IsMovement = control?.IsMovement ?? false;
        Control = control;
    }

    public bool IsMovement { get; }

    /// <summary>The control that the binding reads; null if it reads several.</summary>
    public Control? Control { get; }

    /// <summary>The button of the gamepad that the binding reads; null for other controls.</summary>
    public PadButton? Button => Control?.GamepadButton;

    /// <summary>Whether other bindings don't hear the control while this action is enabled.</summary>
    public bool IsAlone { get; private init; }

    public string? Interaction { get; private init; }

    public Vector2 Read() => read();

    /// <summary>
    /// Reads a binding: a path such as "&lt;Keyboard&gt;/space", or an object with a path or a composite. Returns null if the platform has
    /// no such control.
    /// </summary>
    public static InputBinding? Parse(JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.String)
            return Control.Find(json.GetString()!) is { } control ? new InputBinding(control.Read, control) : null;
        var isAlone = json.TryGetProperty("alone", out _);
        var single = json.TryGetProperty("path", out var path) ? Control.Find(path.GetString()!, isAlone) : null;
        var read = json.TryGetProperty("composite", out var composite)
            ? Compose(composite.GetString()!, role => json.TryGetProperty(role, out var part) ? Control.Find(part.GetString()!) : null)
            : single == null ? null : single.Read;
        if (read == null)
            return null;
        if (json.TryGetProperty("processor", out var processor))
            read = Process(processor.GetString()!, read);
        if (single?.IsThere is { } isThere)
        {
            var present = read;
            read = () => isThere() ? present() : default;
        }
        return new InputBinding(read, single)
        {
            Interaction = json.TryGetProperty("interaction", out var interaction) ? interaction.GetString() : null,
            IsAlone = isAlone,
        };
    }

    static Func<Vector2>? Compose(string kind, Func<string, Control?> find)
    {
        static float Value(Control? control) => control?.Read().X ?? 0;
        switch (kind.Split('(')[0])
        {
            case "2DVector":
                var up = find("up");
                var down = find("down");
                var left = find("left");
                var right = find("right");
                return () =>
                {
                    var value = new Vector2(Value(right) - Value(left), Value(up) - Value(down));
                    return value.LengthSquared() > 1 ? Vector2.Normalize(value) : value;
                };
            case "1DAxis":
                var negative = find("negative");
                var positive = find("positive");
                if (negative == null && positive == null)
                    return null;
                var lowest = kind.Contains("minValue=0") ? 0 : -1;
                return () => new Vector2(Math.Max(lowest, Value(positive) - Value(negative)), 0);
            case "OneModifier":
                var modifier = find("modifier");
                var binding = find("binding");
                return () => new Vector2(Value(modifier) > 0 ? Value(binding) : 0, 0);
            default:
                throw new FormatException($"Unknown composite '{kind}': use 2DVector, 1DAxis or OneModifier.");
        }
    }

    static Func<Vector2> Process(string processor, Func<Vector2> read)
    {
        switch (processor.Split('(')[0])
        {
            case "ScaleVector2":
                var scale = new Vector2(Parameter(processor, "x", 1), Parameter(processor, "y", 1));
                return () => read() * scale;
            case "Scale":
                var factor = Parameter(processor, "factor", 1);
                return () => read() * factor;
            case "Normalize":
                var (min, max) = (Parameter(processor, "min", 0), Parameter(processor, "max", 1));
                return () => new Vector2(Math.Clamp((read().X - min) / (max - min), 0, 1), 0);
            case "Turn":
                // Converts the position of a stick into a movement like that of a mouse. The speed is in pixels per second, and smaller
                // near the middle for fine control.
                var speed = Parameter(processor, "speed", 1);
                return () => read() is var way ? way * way.Length() * speed * Time.UnscaledDelta : default;
            default:
                throw new FormatException($"Unknown processor '{processor}': use Scale, ScaleVector2, Normalize or Turn.");
        }
    }

    /// <summary>Returns a parameter from a text such as "Hold(duration=0.2)".</summary>
    internal static float Parameter(string text, string name, float otherwise)
    {
        var at = text.IndexOf(name + "=", StringComparison.Ordinal);
        if (at < 0)
            return otherwise;
        var value = text[(at + name.Length + 1)..].Split(',', ')')[0];
        return float.Parse(value, CultureInfo.InvariantCulture);
    }
}
