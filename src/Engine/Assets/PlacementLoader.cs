/*
 * Turns the raw bytes of a file into a PlacementList by reinterpreting them as Placement structs,
 * with no header or parsing.
 */
using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Engine.Assets;

/// <summary>Loads lists of placements, which are stored in their memory layout.</summary>
public sealed class PlacementLoader : IAssetLoader
{
    public const string FileKind = "placements";

    public string Kind => FileKind;

    public Type AssetType => typeof(PlacementList);

    public object Placeholder => PlacementList.Empty;

    public object Load(AssetFile file)
    {
        var bytes = file.ReadAll();
        // Cast would silently drop a partial last element, so a remainder has to be rejected
        // first. An empty file passes and gives zero placements.
        return bytes.Length % Marshal.SizeOf<Placement>() == 0
            ? new PlacementList(MemoryMarshal.Cast<byte, Placement>(bytes).ToArray())
            : throw new InvalidDataException("the list of placements is damaged");
    }
}
