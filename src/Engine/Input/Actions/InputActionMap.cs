using System.Text.Json;

namespace Engine.Input;

/// The actions of one situation.
public sealed class InputActionMap
{
    readonly Dictionary<object, Action<InputAction>[]> callbacks = [];

    internal InputActionMap(JsonElement json)
    {
        Name = json.GetProperty("name").GetString()!;
        Actions = [.. json.GetProperty("actions").EnumerateArray().Select(action => new InputAction(this, action))];
    }

    public string Name { get; }

    public IReadOnlyList<InputAction> Actions { get; }

    /// Any of its actions is; setting it goes for all.
    public bool IsEnabled
    {
        get => Actions.Any(static action => action.IsEnabled);
        set
        {
            foreach (var action in Actions)
                action.IsEnabled = value;
        }
    }

    public InputAction this[string name] =>
        Actions.FirstOrDefault(action => action.Name == name)
        ?? throw new KeyNotFoundException($"The input map '{Name}' has no action '{name}'.");

    /// One listener for each action, in their order, for every phase. Who listens already isn't added twice.
    public void AddCallbacks(object instance, params Action<InputAction>[] listeners)
    {
        if (!callbacks.TryAdd(instance, listeners))
            return;
        for (var i = 0; i < Actions.Count; i++)
            Actions[i].Changed += listeners[i];
    }

    public void RemoveCallbacks(object instance)
    {
        if (!callbacks.Remove(instance, out var listeners))
            return;
        for (var i = 0; i < Actions.Count; i++)
            Actions[i].Changed -= listeners[i];
    }
}
