/*
 * Lists flags with their assets for FlagData, where the order decides which duplicate counts.
 */
using Engine.Assets;

namespace Veyra.Gameplay.Config;

public sealed class SOCfgFlagAssets : DataAsset
{
    public FlagAssetInfo[] AllAssetData = [];
}
