using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Veyra.Server.Accounts;

/// <summary>
/// Keeps a record for each role, or for each account. Nobody waits for the disk; who is told of a change hears of it when that is written.
/// What an earlier server has stored as a message is read as a record, and written as one at its next change.
/// </summary>
sealed class Shelf<T>(Database database, string name) where T : class
{
    static readonly JsonTypeInfo<T> type = (JsonTypeInfo<T>?)SavedRecords.Default.GetTypeInfo(typeof(T))
        ?? throw new InvalidOperationException($"SavedRecords has no line for {typeof(T).Name}.");

    internal T? Find(ulong owner) => database.Find(name, owner) is not { } saved ? null
        : Read(owner, saved) ?? throw new IOException($"The {name} of {owner} can't be read.");

    /// <summary>Returns those that were written, with their owners. A damaged one is left where it is, and the log names it.</summary>
    internal IEnumerable<(ulong Owner, T Thing)> All()
    {
        foreach (var (owner, saved) in database.Read("SELECT owner, thing, format FROM things WHERE shelf = $shelf",
            static row => ((ulong)row.GetInt64(0), new SavedThing((byte[])row[1], row.GetInt32(2))), ("$shelf", name)))
            if (Read(owner, saved) is { } thing)
                yield return (owner, thing);
            else
                Log.Warning($"The {name} of {owner} can't be read, and are left out.");
    }

    internal void Put(ulong owner, T thing) =>
        database.Things.Put((name, owner), new(JsonSerializer.SerializeToUtf8Bytes(thing, type), SavedThing.Record));

    /// <summary>Returns null if it is damaged.</summary>
    T? Read(ulong owner, SavedThing saved)
    {
        if (saved.Format == SavedThing.Message)
            return (T?)OldSaves.Read(name, saved.Bytes, shelf => database.Find(shelf, owner)?.Bytes);
        try
        {
            return JsonSerializer.Deserialize(saved.Bytes, type);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
