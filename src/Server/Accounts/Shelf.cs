using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Veyra.Protocol;

namespace Veyra.Server.Accounts;

/// <summary>
/// Keeps a record for each role, or for each account. Nobody waits for the disk; who is told of a change hears of it when that is written.
/// What an earlier server has stored as a message is read as a record, and written as one at its next change.
/// </summary>
sealed class Shelf<T>(Database database, string name) where T : class
{
    const int Message = 0, Record = 1;

    /// <summary>Null for the goods of players, which are still stored as messages.</summary>
    static readonly JsonTypeInfo<T>? type = (JsonTypeInfo<T>?)SavedRecords.Default.GetTypeInfo(typeof(T));

    internal T? Find(ulong owner) => database.Find(name, owner) is not { } saved ? null
        : Read(saved) ?? throw new IOException($"The {name} of {owner} can't be read.");

    /// <summary>Returns those that were written, with their owners. A damaged one is left where it is, and the log names it.</summary>
    internal IEnumerable<(ulong Owner, T Thing)> All()
    {
        foreach (var (owner, saved) in database.Read("SELECT owner, thing, format FROM things WHERE shelf = $shelf",
            static row => ((ulong)row.GetInt64(0), new SavedThing((byte[])row[1], row.GetInt32(2))), ("$shelf", name)))
            if (Read(saved) is { } thing)
                yield return (owner, thing);
            else
                Log.Warning($"The {name} of {owner} can't be read, and are left out.");
    }

    internal void Put(ulong owner, T thing) => database.Things.Put((name, owner), type == null
        ? new(((PbObj)(object)thing).Marshal(), Message) : new(JsonSerializer.SerializeToUtf8Bytes(thing, type), Record));

    /// <summary>Returns null if it is damaged.</summary>
    T? Read(SavedThing saved)
    {
        if (type == null)
            return OldSaves.Read<T>(saved.Bytes);
        if (saved.Format == Message)
            return (T?)OldSaves.Read(name, saved.Bytes);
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
