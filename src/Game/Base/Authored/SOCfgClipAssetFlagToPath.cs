/*
 * Looks up animation transitions through Find, which returns null for an unknown flag and logs it
 * unless it is 0.
 */
using Engine.Animation;
using Veyra.Config;

namespace Veyra.Base.Authored;

public partial class SOCfgClipAssetFlagToPath
{
    public Transition? GetTransitionByFlag(GameplayFlagItem flag) => Find(flag.id);

    public Transition? GetTransitionByFlagId(int flagId) => Find(flagId);
}
