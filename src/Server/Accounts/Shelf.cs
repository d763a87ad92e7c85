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

    /// Those that were written.
    internal List<T> All() => database.Read("SELECT thing FROM things WHERE shelf = $shelf", static row =>
    {
        var thing = new T();
        var bytes = (byte[])row[0];
        return thing.Unmarshal(bytes, 0, bytes.Length) == 0 ? thing : throw new IOException("Something stored can't be read.");
    }, ("$shelf", name));

    internal void Put(ulong owner, T thing) => database.Things.Put((name, owner), thing.Marshal());
}
