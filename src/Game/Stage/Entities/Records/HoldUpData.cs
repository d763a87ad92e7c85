using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class HoldUpData
{
    /// Who holds the object up; 0 for nobody.
    public ulong HoldByEntity { get; private set; }

    void TakeHolder(PBList<HoldUpProto> holders)
    {
        for (var i = 0; i < holders.Count; i++)
            HoldByEntity = holders[i].HoldByEntity;
    }

    partial void OnReset() => HoldByEntity = 0;
}
