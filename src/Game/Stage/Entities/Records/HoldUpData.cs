using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class HoldUpData
{
    /// <summary>ID of the character that holds the object up, or 0.</summary>
    public ulong HoldByEntity { get; private set; }

    void TakeHolder(PBList<HoldUpProto> holders)
    {
        for (var i = 0; i < holders.Count; i++)
            HoldByEntity = holders[i].HoldByEntity;
    }

    partial void OnReset() => HoldByEntity = 0;
}
