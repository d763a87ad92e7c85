namespace Veyra.Base.Authored;

/// A map that is kept as a list of pairs, for files that know only lists.
public class DictionaryExtention<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull
{
    public List<KeyValuePair<TKey, TValue>> KeyValues { get; } = [];

    public void OnBeforeSerialize()
    {
        KeyValues.Clear();
        KeyValues.AddRange(this);
    }

    /// Of two pairs with a key the first counts.
    public virtual void OnAfterDeserialize()
    {
        Clear();
        foreach (var (key, value) in KeyValues)
            TryAdd(key, value);
    }

    /// From now on its pairs are kept in this order.
    public void SortByKeyAscending()
    {
        var sorted = this.OrderBy(static pair => pair.Key).ToArray();
        Clear();
        foreach (var (key, value) in sorted)
            Add(key, value);
    }
}

public sealed class DictionaryStringInt : DictionaryExtention<string, int>;

public sealed class DictionaryStringString : DictionaryExtention<string, string>;

public sealed class DictionaryIntInt : DictionaryExtention<int, string>;
