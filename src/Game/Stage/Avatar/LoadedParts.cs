using Engine.Assets;
using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// Keeps ready what somebody may choose, so that it is on him in the next frame.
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

    /// Empty for what has none.
    internal static string ColorsOf(AvatarPart part) =>
        part.material != "" ? part.material : BodyParts.PartTypeCfg.GetValueOrDefault(part.partType)?.material ?? "";

    public void Release()
    {
        foreach (var handle in handles)
            handle.Release();
        handles.Clear();
    }
}
