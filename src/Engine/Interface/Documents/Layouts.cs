using System.Text;
using Engine.Assets;

namespace Engine.Interface;

/// Documents and sheets by their address. A file that changes while the game runs is read again.
public static class Layouts
{
    static readonly Dictionary<string, LayoutDocument> documents = [];
    static readonly Dictionary<string, (StyleSheet Sheet, AssetHandle? Handle)> sheets = [];

    static Layouts() => AssetStore.Changed += Renew;

    /// A document was read again. Trees that were made from it stay as they are.
    public static event Action<string>? Changed;

    public static LayoutDocument Get(string address, AssetHandle? loaded = null)
    {
        if (documents.TryGetValue(address, out var document))
            return document;
        return documents[address] = new LayoutDocument(address, Read(address, loaded));
    }

    public static StyleSheet Sheet(string address)
    {
        if (sheets.TryGetValue(address, out var known))
            return known.Sheet;
        var handle = AssetStore.Default.Has(address) ? AssetStore.Default.LoadNow(address) : null;
        var sheet = new StyleSheet(Read(address, handle), (line, fault) => Log.Warning($"{address}({line}): {fault}."));
        sheets[address] = (sheet, handle);
        return sheet;
    }

    static string Read(string address, AssetHandle? loaded)
    {
        if (loaded?.Get<TextAsset>() is { } text)
            return text.Text;
        if (AssetStore.Default.Has(address))
            return Encoding.UTF8.GetString(AssetStore.Default.Read(address));
        Log.Warning($"There is no file '{address}': the interface shows a placeholder.");
        return address.EndsWith(".css", StringComparison.Ordinal) ? "" : "<Layout><Element/></Layout>";
    }

    static void Renew(string address)
    {
        if (address == Signs.Address)
            Signs.Reload();
        else if (sheets.TryGetValue(address, out var known))
            known.Sheet.Read(Read(address, null), (line, fault) => Log.Warning($"{address}({line}): {fault}."));
        else if (documents.TryGetValue(address, out var document))
        {
            document.Read(Read(address, null), (line, fault) => Log.Warning($"{address}({line}): {fault}."));
            Changed?.Invoke(address);
            return;
        }
        else
            return;
        Roots.Refresh();
    }
}
