using Veyra.Protocol;

namespace Veyra.World.Entities;

public partial class GASEffectData
{
    public bool Has(GASEffectStageType stage) => PassedStageList.Contains((int)stage);
}
