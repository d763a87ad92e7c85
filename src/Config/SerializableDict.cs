namespace Veyra.Config;

/// A dictionary that a data asset can hold: stored as a list of entries. Between saving and loading the two are independent.
public class SerializableDict<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull
{
    public List<DictionaryEntry> entries = [];

    public void OnBeforeSave()
    {
        entries.Clear();
        foreach (var (key, value) in this)
            entries.Add(new DictionaryEntry { key = key, value = value });
    }

    /// The first entry of a key wins; entries without a key are left out.
    public void OnAfterLoad()
    {
        Clear();
        foreach (var entry in entries)
            if (entry.key is { } key)
                TryAdd(key, entry.value);
    }

    public sealed class DictionaryEntry
    {
        public TKey? key;
        public TValue value = default!;
    }
}
