using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// An item in the hand.
public sealed class HoldData : IData, IMirrors<HandholdCellProto>
{
    /// A copy of the record's own; null for an empty cell.
    public NormalItemProto? NormalItem { get; set; }

    /// The animation that holds it.
    public int AnimIndex { get; set; }

    public void InitData(HandholdCellProto? message) => UpdateData(message);

    public void UpdateData(HandholdCellProto? message)
    {
        if (message == null)
            return;
        AnimIndex = message.Anim;
        if (message.ItemInfo == null)
            NormalItem = null;
        else
            (NormalItem ??= new()).CloneFrom(message.ItemInfo);
    }

    public void Clone(HoldData other)
    {
        (NormalItem ??= new()).CloneFrom(other.NormalItem);
        AnimIndex = other.AnimIndex;
    }

    protected override void OnDispose()
    {
        NormalItem = null;
        AnimIndex = 0;
    }
}
