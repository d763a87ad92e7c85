using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// Hair lies flat under a hat: each hairdo has another mesh for that, near by and far away.
public sealed partial class BodyPartsMap
{
    /// Under a hat, near by and far away.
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

    /// He may have changed it meanwhile.
    async Task FitHair()
    {
        if (HairMesh is not { } wanted || PartObjMap.GetValueOrDefault(PartType.HairStyle).Alive()?.Get<MeshRenderer>() is not { } renderer
            || renderer.Mesh?.Name == wanted)
            return;
        if (await LoaderManager.LoadAssetAsync<Mesh>(wanted) is { } mesh && !IsDestroyed && !renderer.IsDestroyed && HairMesh == wanted)
            renderer.Mesh = mesh;
    }
}
