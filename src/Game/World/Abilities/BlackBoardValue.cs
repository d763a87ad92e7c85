using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// What the actors of one entity tell each other. Values of different types may have one name.
public sealed class BlackBoardValue
{
    readonly Dictionary<(Type Type, string Name), object> values = [];

    public T? GetValue<T>(ActorBlackboardValue<T> cell) => cell.UseBlackboardValue ? Get(cell.BlackboardName, cell.Value) : cell.Value;

    /// Only a value with a name is kept.
    public void SaveValue<T>(ActorBlackboardValue<T> cell, T value) where T : notnull
    {
        if (cell.UseBlackboardValue)
            Set(cell.BlackboardName, value);
    }

    public T? Get<T>(string name, T? otherwise = default) => values.TryGetValue((typeof(T), name), out var value) ? (T)value : otherwise;

    public void Set<T>(string name, T value) where T : notnull => values[(typeof(T), name)] = value;

    public void Release() => values.Clear();
}
