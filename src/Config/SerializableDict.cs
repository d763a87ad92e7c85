namespace Veyra.Config;

/// <summary>
/// A dictionary that data assets can store as a list of entries. The list is only updated when saving and read when loading.
/// </summary>
public class SerializableDict<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull
{
    public List<DictionaryEntry> entries = [];

    public void OnBeforeSave()
    {
        entries.Clear();
        foreach (var (key, value) in this)
            entries.Add(new DictionaryEntry { key = key, value = value });
    }

    /// <summary>Fills the dictionary from the list. The first entry of a key wins; entries without a key are skipped.</summary>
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
