using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// <summary>Selects the mesh of the hair. Under a hat, each hairstyle has a flat version.</summary>
public sealed partial class BodyPartsMap
{
    /// <summary>Flat versions of the hairstyles for all levels of detail.</summary>
    static readonly Dictionary<string, string[]> flatHair = [];

    string[]? HairMeshes
    {
        get
        {
            if (!sourcePartList.TryGetValue(PartType.HairStyle, out var hair))
                return null;
            var model = ConfigLoader.AvatarPartMap[hair].model;
            if (IsHeadBare || !attachMap.ContainsKey(PartType.Headwear))
                return VersionsOf(model);
            if (flatHair.TryGetValue(model, out var flat))
                return flat;
            var stem = Path.ChangeExtension(model, null);
            return flatHair[model] = [.. VersionsOf(model)!.Select(name => name.Replace(stem, $"{stem}UnderHat"))];
        }
    }

    /// <summary>Replaces the mesh of the hair. The character may have changed its hairstyle while the mesh was loading.</summary>
    async Task FitHair()
    {
        if (HairMeshes is not { } all || PartObjMap.GetValueOrDefault(PartType.HairStyle).Alive()?.Get<MeshRenderer>() is not { } renderer
            || renderer.Mesh?.Name == all[curLod])
            return;
        var wanted = all[curLod];
        if (await LoaderManager.LoadAssetAsync<Mesh>(wanted) is { } mesh && !IsDestroyed && !renderer.IsDestroyed
            && HairMeshes?[curLod] == wanted)
            Show(renderer, mesh, all[^1]);
    }
}
