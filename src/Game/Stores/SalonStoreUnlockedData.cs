using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// Goods of the salon that the player may buy with money alone.
public sealed class SalonStoreUnlockedData : IData
{
    public List<int> UnlockedIds { get; } = [];

    public void UpdateFromNetData(SalonStoreUnlockedProto proto)
    {
        UnlockedIds.ReplaceWith(proto.UnlockedItems);
        EventManager.SendEvent(EventId.SalonStoreUnlocked);
    }

    protected override void OnDispose() => UnlockedIds.Clear();
}
