using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;

namespace Veyra.Server.Accounts;

/// <summary>
/// Stores one record for each role or account. Put returns before the disk has written; messages that tell clients of the change are held
/// back until then. Messages of earlier servers are converted when they are read, and stored in the new format at their next change.
/// </summary>
/// <param name="database">Database that holds the shelf.</param>
/// <param name="name">Name of the shelf.</param>
/// <param name="upgrades">One function for each change of the format, the oldest first. It turns a record into the next format.</param>
sealed class Shelf<T>(Database database, string name, params Action<JsonObject>[] upgrades) where T : class
{
    /// <summary>Number of the current format.</summary>
    readonly int format = SavedThing.Record + upgrades.Length;

    static readonly JsonTypeInfo<T> type = (JsonTypeInfo<T>?)SavedRecords.Default.GetTypeInfo(typeof(T))
        ?? throw new InvalidOperationException($"SavedRecords has no line for {typeof(T).Name}.");

    /// <summary>Owners whose damaged records have been logged by <see cref="Peek"/>.</summary>
    readonly ConcurrentDictionary<ulong, bool> damaged = [];

    /// <summary>Returns the record, or null if there is none. Throws if it can't be read, so that no new one replaces it.</summary>
    internal T? Find(ulong owner) => database.Find(name, owner) is not { } saved ? null
        : Read(owner, saved) ?? throw new IOException($"The record {name} of {owner} can't be read.");

    /// <summary>
    /// Returns the record to show it to other players. Returns null if there is none, and logs once that it can't be read: other players
    /// must not suffer from that.
    /// </summary>
    internal T? Peek(ulong owner)
    {
        if (database.Find(name, owner) is not { } saved)
            return null;
        var thing = Read(owner, saved);
        if (thing == null && damaged.TryAdd(owner, true))
            Log.Warning($"The record {name} of {owner} can't be read. Other players see none.");
        return thing;
    }

    /// <summary>Returns all records that are on the disk, with their owners. Damaged ones are skipped and logged.</summary>
    internal IEnumerable<(ulong Owner, T Thing)> All()
    {
        foreach (var (owner, saved) in database.Read("SELECT owner, thing, format FROM things WHERE shelf = $shelf",
            static row => ((ulong)row.GetInt64(0), new SavedThing((byte[])row[1], row.GetInt32(2))), ("$shelf", name)))
            if (Read(owner, saved) is { } thing)
                yield return (owner, thing);
            else
                Log.Warning($"The record {name} of {owner} can't be read and is skipped.");
    }

    internal void Put(ulong owner, T thing) =>
        database.SavedThings.Put((name, owner), new(JsonSerializer.SerializeToUtf8Bytes(thing, type), format));

    /// <summary>Returns null if the record is damaged, or was written by a newer server.</summary>
    T? Read(ulong owner, SavedThing saved)
    {
        if (saved.Format == SavedThing.Message)
            return (T?)OldSaves.Read(name, saved.Bytes, shelf => database.Find(shelf, owner)?.Bytes);
        if (saved.Format > format)
            return null;
        try
        {
            if (saved.Format == format)
                return JsonSerializer.Deserialize(saved.Bytes, type);
            var record = JsonNode.Parse(saved.Bytes)!.AsObject();
            foreach (var upgrade in upgrades[(saved.Format - SavedThing.Record)..])
                upgrade(record);
            return record.Deserialize(type);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
