namespace Veyra.Base.Authored;

/// <summary>A dictionary that is saved as a list of pairs, for file formats without dictionaries.</summary>
public class DictionaryExtention<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull
{
    public List<KeyValuePair<TKey, TValue>> KeyValues { get; } = [];

    public void OnBeforeSerialize()
    {
        KeyValues.Clear();
        KeyValues.AddRange(this);
    }

    /// <summary>Fills the dictionary from the list. If a key appears twice, its first pair is used.</summary>
    public virtual void OnAfterDeserialize()
    {
        Clear();
        foreach (var (key, value) in KeyValues)
            TryAdd(key, value);
    }

    /// <summary>Sorts the entries by key. Later saves keep this order.</summary>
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
