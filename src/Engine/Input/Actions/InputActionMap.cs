using System.Text.Json;

namespace Engine.Input;

/// <summary>A group of actions for one situation of the game, such as driving.</summary>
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

    /// <summary>True if any action is enabled. Setting it enables or disables all of them.</summary>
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

    /// <summary>
    /// Adds a listener for each action, in the order of the actions. Each is called for every phase. Does nothing if the instance was added
    /// before.
    /// </summary>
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
