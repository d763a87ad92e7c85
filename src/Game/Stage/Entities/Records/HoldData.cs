using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>An item that a character holds.</summary>
public sealed class HoldData : IData, IMirrors<HandholdCellProto>
{
    /// <summary>A copy of the item's data, or null if the hand is empty.</summary>
    public NormalItemProto? NormalItem { get; set; }

    /// <summary>Index of the animation with which the item is held.</summary>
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
