using Engine.Assets;
using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// <summary>Keeps the assets of parts loaded, so that a part appears at once when the player chooses it.</summary>
public sealed class LoadedParts
{
    readonly List<AssetHandle> handles = [];

    public LoadedParts(IEnumerable<AvatarPart> parts)
    {
        var all = parts.Where(static part => part.model != "").ToArray();
        var jaws = all.Where(static part => part.partType == PartType.NewBottom).ToArray();
        foreach (var part in all)
            if (part.partType == PartType.NewTop)
                foreach (var jaw in jaws)
                    Add(part.model + jaw.model);
            else if (part.partType != PartType.NewBottom)
                Add(part.model);
        foreach (var colors in all.Select(ColorsOf).Distinct())
            if (colors != "")
                handles.Add(LoaderManager.LoadAssetAsyncHandle<ClothColors>(colors));

        void Add(string mesh) => handles.Add(LoaderManager.LoadAssetAsyncHandle<Mesh>(mesh));
    }

    /// <summary>Returns the address of the part's colours, or an empty text if it has none.</summary>
    internal static string ColorsOf(AvatarPart part) =>
        part.material != "" ? part.material : BodyParts.PartTypeCfg.GetValueOrDefault(part.partType)?.material ?? "";

    public void Release()
    {
        foreach (var handle in handles)
            handle.Release();
        handles.Clear();
    }
}
