using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// <summary>Named values that all actors of one entity share. Values of different types may have the same name.</summary>
public sealed class BlackBoardValue
{
    readonly Dictionary<(Type Type, string Name), object> values = [];

    public T? GetValue<T>(ActorBlackboardValue<T> cell) => cell.UseBlackboardValue ? Get(cell.BlackboardName, cell.Value) : cell.Value;

    /// <summary>Stores the value under the blackboard name of the setting. Does nothing if the setting has a fixed value instead.</summary>
    public void SaveValue<T>(ActorBlackboardValue<T> cell, T value) where T : notnull
    {
        if (cell.UseBlackboardValue)
            Set(cell.BlackboardName, value);
    }

    public T? Get<T>(string name, T? otherwise = default) => values.TryGetValue((typeof(T), name), out var value) ? (T)value : otherwise;

    public void Set<T>(string name, T value) where T : notnull => values[(typeof(T), name)] = value;

    /// <summary>Stores a value that designers have set. Its <c>blackboardValueType</c> selects the field that contains the value.</summary>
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
