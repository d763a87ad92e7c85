/*
 * Looks a stage up by its number among the passed ones.
 */
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

public partial class GASEffectData
{
    public bool Has(GASEffectStageType stage) => PassedStageList.Contains((int)stage);
}
