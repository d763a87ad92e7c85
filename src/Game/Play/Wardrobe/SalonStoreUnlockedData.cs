using Veyra.Protocol;

namespace Veyra.Play.Wardrobe;

/// Goods of the salon that the player may buy with money alone.
public sealed class SalonStoreUnlockedData : IData
{
    public List<int> UnlockedIds { get; } = [];

    public void UpdateFromNetData(SalonStoreUnlockedProto proto)
    {
        UnlockedIds.ReplaceWith(proto.UnlockedItems);
        EventManager.SendEvent(WardrobeEvents.SalonStoreUnlocked);
    }

    protected override void OnDispose() => UnlockedIds.Clear();
}
