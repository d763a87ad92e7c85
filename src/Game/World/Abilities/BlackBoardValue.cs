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

    /// <summary>Keeps the value of the record's type under its name.</summary>
    public void SetValue(SetValue set)
    {
        var name = set.blackboardName;
        switch (set.blackboardValueType)
        {
            case BlackboardValueType.Int:
                Set(name, set.intValue);
                break;
            case BlackboardValueType.Float:
                Set(name, set.floatValue);
                break;
            case BlackboardValueType.Bool:
                Set(name, set.boolValue);
                break;
            case BlackboardValueType.String:
                Set(name, set.stringValue);
                break;
            case BlackboardValueType.Ulong:
                Set(name, set.ulongValue);
                break;
            case BlackboardValueType.GameplayFlag:
                Set(name, set.gameplayFlagValue);
                break;
        }
    }

    public void Release() => values.Clear();
}
