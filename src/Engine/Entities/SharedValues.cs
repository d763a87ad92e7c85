namespace Engine.Entities;

/// <summary>Assigns an index to each value that a shared component has had in a world.</summary>
sealed class SharedValues<T> : ISharedValues where T : struct
{
    readonly Dictionary<T, int> numbers = [];
    readonly List<T> values = [];

    internal T this[int number] => values[number];

    internal int NumberOf(in T value)
    {
        if (numbers.TryGetValue(value, out var number))
            return number;
        values.Add(value);
        return numbers[value] = values.Count - 1;
    }
}
