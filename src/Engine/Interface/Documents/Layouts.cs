using System.Text;
using Engine.Assets;

namespace Engine.Interface;

/// <summary>Caches documents and style sheets by their address. Files that change while the game runs are read again.</summary>
public static class Layouts
{
    static readonly Dictionary<string, LayoutDocument> documents = [];
    static readonly Dictionary<string, StyleSheet> sheets = [];

    /// <summary>Handles of the files in use. Changes are only detected for assets with a handle.</summary>
    static readonly List<AssetHandle> held = [];

    static Layouts() => AssetStore.Changed += Renew;

    /// <summary>Called with the address of a document that was read again. Existing trees don't change.</summary>
    public static event Action<string>? Changed;

    public static LayoutDocument Get(string address)
    {
        if (!documents.TryGetValue(address, out var document))
            documents[address] = document = new LayoutDocument(address, Read(address));
        return document;
    }

    /// <summary>Loads a document and its style sheets in advance, so that creating a tree later doesn't block.</summary>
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
