using Veyra.Protocol;

namespace Veyra.Server.Accounts;

/// Keeps a message for each role, or for each account. Nobody waits for the disk; who is told of a change hears of it when that is written.
sealed class Shelf<T>(Database database, string name) where T : class, PbObj, new()
{
    internal T? Find(ulong owner)
    {
        if (database.Find(name, owner) is not { } bytes)
            return null;
        var thing = new T();
        return thing.Unmarshal(bytes, 0, bytes.Length) == 0 ? thing : throw new IOException($"The {name} of {owner} can't be read.");
    }

    /// Those that were written. A damaged one is left where it is, and the log names it.
    internal List<T> All() => [.. database.Read("SELECT owner, thing FROM things WHERE shelf = $shelf", row =>
    {
        var thing = new T();
        var bytes = (byte[])row[1];
        if (thing.Unmarshal(bytes, 0, bytes.Length) == 0)
            return thing;
        Log.Warning($"The {name} of {row.GetInt64(0)} can't be read, and are left out.");
        return null;
    }, ("$shelf", name)).OfType<T>()];

    internal void Put(ulong owner, T thing) => database.Things.Put((name, owner), thing.Marshal());
}
