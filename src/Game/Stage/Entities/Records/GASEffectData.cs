/*
 * Checks the stages that an effect has passed, which PassedStageList stores as integers.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class GASEffectData
{
    public bool Has(GASEffectStageType stage) => PassedStageList.Contains((int)stage);
}
