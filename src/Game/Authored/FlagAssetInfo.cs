/*
 * Ties a flag to an asset path; FlagData uses the flag's id as the key.
 */
namespace Veyra.Gameplay.Config;

public sealed class FlagAssetInfo
{
    public GameplayFlagItem flag;
    public string assetPath = "";
}
