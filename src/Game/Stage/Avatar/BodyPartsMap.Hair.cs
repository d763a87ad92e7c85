using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// <summary>Selects the mesh of the hair. Under a hat, each hairstyle has a flat version.</summary>
public sealed partial class BodyPartsMap
{
    /// <summary>Flat versions of the hairstyles, for near and distant characters.</summary>
    static readonly Dictionary<string, (string Near, string Far)> flatHair = [];

    string? HairMesh
    {
        get
        {
            if (!sourcePartList.TryGetValue(PartType.HairStyle, out var hair))
                return null;
            var row = ConfigLoader.AvatarPartMap[hair];
            if (IsHeadBare || !attachMap.ContainsKey(PartType.Headwear))
                return isInFull ? row.model : row.lod1Model;
            if (!flatHair.TryGetValue(row.model, out var flat))
                flatHair[row.model] = flat = (row.model.Replace(".mesh", "UnderHat.mesh"), row.model.Replace(".mesh", "UnderHatFar.mesh"));
            return isInFull ? flat.Near : flat.Far;
        }
    }

    /// <summary>Replaces the mesh of the hair. The character may have changed its hairstyle while the mesh was loading.</summary>
    async Task FitHair()
    {
        if (HairMesh is not { } wanted || PartObjMap.GetValueOrDefault(PartType.HairStyle).Alive()?.Get<MeshRenderer>() is not { } renderer
            || renderer.Mesh?.Name == wanted)
            return;
        if (await LoaderManager.LoadAssetAsync<Mesh>(wanted) is { } mesh && !IsDestroyed && !renderer.IsDestroyed && HairMesh == wanted)
            renderer.Mesh = mesh;
    }
}
