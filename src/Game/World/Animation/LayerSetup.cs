/*
 * Walks a fixed table and gives each listed layer its blend mode, its starting weight and, where
 * the row names one, a body mask. Mode and weight are set at once, the weight through the caller's
 * delegate. Masks are loaded in tasks that Apply doesn't await, so they can arrive after it has
 * returned.
 */
using Engine.Animation;
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Animation;

/// <summary>Sets up the nine animation layers that all people have.</summary>
public static class LayerSetup
{
    static readonly (AnimLayers Layer, ConfigEnum.SingleAssetType? Mask, bool IsAdditive, float Weight)[] layers =
    [
        (AnimLayers.Base, null, false, 1),
        (AnimLayers.RightArm, ConfigEnum.SingleAssetType.RightArm, false, 0),
        (AnimLayers.UpperBody, ConfigEnum.SingleAssetType.UpperBodyAvatarMask, false, 0),
        (AnimLayers.Arms, ConfigEnum.SingleAssetType.ArmsAvatarMask, false, 0),
        (AnimLayers.AdditiveBodyDefault, null, true, 0),
        (AnimLayers.AdditiveBodyExtra, null, true, 0),
        (AnimLayers.AdditiveUpperBody, ConfigEnum.SingleAssetType.UpperBodyAvatarMask, true, 0),
        (AnimLayers.AdditiveArms, ConfigEnum.SingleAssetType.ArmsAvatarMask, true, 0),
        (AnimLayers.Face, ConfigEnum.SingleAssetType.Face, false, 1),
    ];

    /// <summary>Configures the layers. Masks load later; until then a layer affects the whole body.</summary>
    public static void Apply(LayerPlayer player, Action<int, float> setWeight)
    {
        foreach (var (layer, mask, isAdditive, weight) in layers)
        {
            player.Layer((int)layer).IsAdditive = isAdditive;
            setWeight((int)layer, weight);
            // A row with a null mask starts no load, and neither does an id that SingleAssetMap
            // lacks.
            if (mask is { } id && ConfigLoader.SingleAssetMap.TryGetValue((int)id, out var row))
                LoadMask(player, (int)layer, row.path).Forget();
        }
    }

    static async Task LoadMask(LayerPlayer player, int layer, string path)
    {
        // The player can be destroyed during the load, so it is checked after the await, before
        // its layer is touched.
        if (await LoaderManager.LoadAssetAsync<BodyMask>(path) is { } mask && player.Alive() is { } alive)
            alive.Layer(layer).Mask = mask;
    }
}
