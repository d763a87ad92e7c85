using Veyra.Protocol;

namespace Veyra.Play.Wardrobe;

/// <summary>Goods of the hair salon that the player has unlocked and can now buy with money only.</summary>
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
