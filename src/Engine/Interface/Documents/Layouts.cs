using System.Text;
using Engine.Assets;

namespace Engine.Interface;

/// Documents and sheets by their address. A file that changes while the game runs is read again.
public static class Layouts
{
    static readonly Dictionary<string, LayoutDocument> documents = [];
    static readonly Dictionary<string, StyleSheet> sheets = [];

    /// Only what is held is noticed when it changes.
    static readonly List<AssetHandle> held = [];

    static Layouts() => AssetStore.Changed += Renew;

    /// A document was read again. Trees that were made from it stay as they are.
    public static event Action<string>? Changed;

    public static LayoutDocument Get(string address)
    {
        if (!documents.TryGetValue(address, out var document))
            documents[address] = document = new LayoutDocument(address, Read(address));
        return document;
    }

    /// Reads the document and its sheets, so that making a tree of it later waits for nothing.
    public static void Prepare(string address)
    {
        foreach (var (sheet, _) in Get(address).Sheets)
            Sheet(sheet);
    }

    public static StyleSheet Sheet(string address)
    {
        if (!sheets.TryGetValue(address, out var sheet))
            sheets[address] = sheet = new StyleSheet(Read(address), Warn(address));
        return sheet;
    }

    internal static string Read(string address)
    {
        var store = AssetStore.With(address);
        if (!store.Has(address))
        {
            Log.Warning($"There is no file '{address}': the interface shows a placeholder.");
            return "";
        }
        if (!held.Exists(handle => handle.Address == address))
            held.Add(store.LoadNow(address));
        return Encoding.UTF8.GetString(store.Read(address));
    }

    static Action<int, string> Warn(string address) => (line, fault) => Log.Warning($"{address}({line}): {fault}.");

    static void Renew(string address)
    {
        if (Signs.IsSign(address))
            Signs.Forget();
        else if (sheets.TryGetValue(address, out var known))
            known.Read(Read(address), Warn(address));
        else if (documents.TryGetValue(address, out var document))
        {
            document.Read(Read(address), Warn(address));
            Changed?.Invoke(address);
            return;
        }
        else
            return;
        Roots.Refresh();
    }
}
