namespace Engine.Sound.Mixing;

public static partial class Mixer
{
    /// <summary>Seconds between two searches for values of destroyed objects.</summary>
    const double Sweep = 10;

    static readonly Dictionary<string, string> states = new(StringComparer.OrdinalIgnoreCase);
    static readonly ValueTable<SwitchValue> switches = new();
    static readonly ValueTable<float> parameters = new();
    static readonly List<(string Name, float Goal, float Speed)> gliding = [];
    static double nextSweep;

    /// <summary>Sets a state for the whole game, such as "under water".</summary>
    public static void SetState(string group, string state)
    {
        if (states.TryGetValue(group, out var old) && old.Equals(state, StringComparison.OrdinalIgnoreCase))
            return;
        states[group] = state;
        if (!KnowsState(group, state))
            Fault("state", $"{group}-{state}");
        foreach (var bus in buses.Values)
            bus.Tone = Vector2.One;
        foreach (var (name, now) in states)
            if (stateTones.TryGetValue($"{name}-{now}", out var tones))
                foreach (var (bus, tone) in tones)
                    BusOf(bus).Tone *= tone;
    }

    /// <summary>Returns the current state of a group, or an empty text if it was never set.</summary>
    public static string GetState(string group) => states.GetValueOrDefault(group, "");

    /// <summary>
    /// Sets a value that selects clips, such as the type of ground. Without an object it applies to all objects that have no value of their
    /// own.
    /// </summary>
    public static void SetSwitch(string group, string value, SceneObject? on = null)
    {
        if (switches.Get(group, on) == null && !KnowsSwitch(group))
            Fault("switch", group);
        switches.Set(group, new SwitchValue(value), on.Alive());
    }

    /// <summary>
    /// Sets a parameter for one object, or for all that have no value of their own. A global parameter can change gradually over some
    /// seconds.
    /// </summary>
    public static void SetParameter(string name, float value, SceneObject? on = null, float seconds = 0)
    {
        if (name.Length == 0 || !float.IsFinite(value))
            return;
        if (!defaults.ContainsKey(name) && !volumes.ContainsKey(name))
            Fault("parameter", name);
        for (var i = gliding.Count - 1; i >= 0 && on is null; i--)
            if (gliding[i].Name.Equals(name, StringComparison.OrdinalIgnoreCase))
                gliding.RemoveAt(i);
        if (seconds > 0 && on is null)
            gliding.Add((name, value, MathF.Abs(value - GetParameter(name)) / seconds));
        else
            Put(name, value, on.Alive());
    }

    public static float GetParameter(string name, SceneObject? on = null) =>
        parameters.Get(name, on) ?? (defaults.TryGetValue(name, out var value) ? value : volumes.ContainsKey(name) ? 100 : 0);

    static bool KnowsState(string group, string state)
    {
        foreach (var piece in pieces.Values)
            if (piece.By.Equals(group, StringComparison.OrdinalIgnoreCase) && piece.Mixes.ContainsKey(state))
                return true;
        return stateTones.ContainsKey($"{group}-{state}");
    }

    static bool KnowsSwitch(string group)
    {
        foreach (var design in designs.Values)
            if (group.Equals(design.Switch, StringComparison.OrdinalIgnoreCase))
                return true;
        return false;
    }

    static void Put(string name, float value, SceneObject? on)
    {
        parameters.Set(name, value, on);
        if (on is null && volumes.TryGetValue(name, out var bus))
            BusOf(bus).Level = LevelOf(value);
    }

    /// <summary>Converts a volume from 0 to 100 to a factor. With half the volume, the sound seems half as loud.</summary>
    public static float LevelOf(float volume) => MathF.Pow(Math.Clamp(volume, 0, 100) / 100, 2);

    static void UpdateValues()
    {
        for (var i = gliding.Count - 1; i >= 0; i--)
        {
            var (name, goal, speed) = gliding[i];
            var now = GetParameter(name);
            var step = speed * Time.UnscaledDelta;
            Put(name, now + Math.Clamp(goal - now, -step, step), null);
            if (MathF.Abs(goal - now) <= step)
                gliding.RemoveAt(i);
        }
        foreach (var bus in buses.Values)
            bus.Update(Time.UnscaledDelta);
        if (Time.UnscaledNow < nextSweep)
            return;
        nextSweep = Time.UnscaledNow + Sweep;
        switches.ForgetDestroyed();
        parameters.ForgetDestroyed();
    }

    readonly record struct SwitchValue(string Name);
}
