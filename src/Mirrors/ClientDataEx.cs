/*
 * Copies received updates into client objects that already exist, part by part, instead of
 * replacing those objects. The UpdateFromClientData overloads handle one kind of entity each and
 * pass most parts to Merge, which skips parts marked IsNull, so a partial update leaves the rest
 * of the stored data alone. Lists are either extended by Append, when frames are combined, or
 * overwritten by Replace, when equipment is updated. ToBytes goes the other way and turns a client
 * object into bytes.
 */
using Core.Logging;
using Veyra.Protocol;

namespace Veyra.Mirrors;

/// <summary>Serialises custom actions, and merges received frame updates into stored ones.</summary>
public static class ClientDataEx
{
    /// <summary>Returns the serialised action. It is always a new array, so that the mirror notices the change.</summary>
    public static byte[] ToBytes(CustomActionClient customData)
    {
        // A null action makes the message null as well, so the check below covers both cases and
        // reports the parameter.
        var message = customData?.ConvertToNetData(true);
        ArgumentNullException.ThrowIfNull(message, nameof(customData));
        return message.Marshal();
    }

    /// <summary>
    /// Merges several frame updates into one. The first is copied completely; of the others, the frame number, time, events and entities
    /// are added.
    /// </summary>
    public static void AddUpToFrameData(FrameDataUpdateClient data, IList<FrameDataUpdateClient> dataList)
    {
        // The list must run from the oldest to the newest update, because the frame number and
        // time of the last one remain. An empty list leaves data unchanged.
        for (var i = 0; i < dataList.Count; i++)
        {
            var update = dataList[i];
            if (i == 0)
            {
                data.CloneFromClientData(update);
                continue;
            }
            data.SetFrame(update.Frame);
            // Entities aren't matched by id: an entity that occurs in two updates has two entries
            // afterwards, in the order of the updates.
            Append(data.Players, update.Players);
            Append(data.Event, update.Event);
            Append(data.Vehicles, update.Vehicles);
            Append(data.Npcs, update.Npcs);
            Append(data.ObjectList, update.ObjectList);
            data.NewTime.CloneFromClientData(update.NewTime);
            Append(data.AreaTriggerList, update.AreaTriggerList);
            Append(data.HouseList, update.HouseList);
        }
    }

    /// <summary>Updates the data of a player. The local player's own actions are never overwritten.</summary>
    public static void UpdateFromClientData(PlayerDataUpdateClient clientData, PlayerDataUpdateClient? netData, bool isLocalPlayer)
    {
        if (netData == null || netData.IsNull)
            return;
        Merge(clientData.BaseInfo, netData.BaseInfo);
        // The server's copy of the local player's actions is skipped, while the other parts are
        // still taken from it.
        if (!isLocalPlayer)
            Merge(clientData.Action, netData.Action);
        Merge(clientData.Status, netData.Status);
        Merge(clientData.PersonStatus, netData.PersonStatus);
        Merge(clientData.Transform, netData.Transform);
        // Unlike the parts around it, this one is copied without a test of its IsNull.
        clientData.PersonInteract.CloneFromClientData(netData.PersonInteract);
        // Equipment is taken apart here because its lists have their own IsNull, which Replace
        // tests. An update can thus change the active cells without sending the items.
        if (!netData.EquipProto.IsNull)
        {
            Replace(clientData.EquipProto.WeaponList, netData.EquipProto.WeaponList);
            Replace(clientData.EquipProto.ThrowItemList, netData.EquipProto.ThrowItemList);
            clientData.EquipProto.SetActiveWeaponCellIndex(netData.EquipProto.ActiveWeaponCellIndex);
            clientData.EquipProto.SetActiveThrowItemCellIndex(netData.EquipProto.ActiveThrowItemCellIndex);
        }
        UpdateFromClientData(clientData.StatisticsInfo, netData.StatisticsInfo);
        Merge(clientData.TeamInfo, netData.TeamInfo);
        Merge(clientData.MovementInfo, netData.MovementInfo);
        Merge(clientData.RevivalInfo, netData.RevivalInfo);
    }

    /// <summary>Updates the data of a character. If this client controls the character, its transform isn't overwritten.</summary>
    public static void UpdateFromClientData(NpcDataUpdateClient clientData, NpcDataUpdateClient? netData, bool isControlled,
        bool isFullUpdate)
    {
        if (netData == null || netData.IsNull)
            return;
        Merge(clientData.BaseInfo, netData.BaseInfo);
        Merge(clientData.Status, netData.Status);
        Merge(clientData.PersonStatus, netData.PersonStatus);
        // The client that controls a character keeps its own transform, so that received positions
        // don't pull the character back.
        if (!isControlled)
            Merge(clientData.Transform, netData.Transform);
        Merge(clientData.PersonInteract, netData.PersonInteract);
        // For characters only the weapons and the active weapon cell are taken over, not the
        // throwable items.
        if (!netData.EquipProto.IsNull)
        {
            Replace(clientData.EquipProto.WeaponList, netData.EquipProto.WeaponList);
            clientData.EquipProto.SetActiveWeaponCellIndex(netData.EquipProto.ActiveWeaponCellIndex);
        }
        Merge(clientData.Backpack, netData.Backpack);
        Merge(clientData.AnimStateInfo, netData.AnimStateInfo);
        Merge(clientData.BehaviorTreeInfo, netData.BehaviorTreeInfo);
        Merge(clientData.MonsterInfo, netData.MonsterInfo);
    }

    /// <summary>
    /// Updates the data of a vehicle. A null or IsNull update changes nothing, and within a valid
    /// one each part that is IsNull keeps its stored value.
    /// </summary>
    public static void UpdateFromClientData(VehicleDataUpdateClient clientData, VehicleDataUpdateClient? netData)
    {
        if (netData == null || netData.IsNull)
            return;
        Merge(clientData.Transform, netData.Transform);
        Merge(clientData.BaseInfo, netData.BaseInfo);
        Merge(clientData.BaseStatus, netData.BaseStatus);
        Merge(clientData.VehicleStatus, netData.VehicleStatus);
        Merge(clientData.VehicleInput, netData.VehicleInput);
        Merge(clientData.Backpack, netData.Backpack);
        Merge(clientData.EquipInfo, netData.EquipInfo);
        // Does the same as Merge, but written out so that the log line appears only when this part
        // was received. The message is built only if MLog.Info isn't null.
        if (!netData.DestructibleInfo.IsNull)
        {
            clientData.DestructibleInfo.CloneFromClientData(netData.DestructibleInfo);
            MLog.Info?.Log(LogModule.Gameplay + " ClienDataEx UpdateFromClientData EntityId : " + netData.EntityId + "   CanUse : "
                + netData.DestructibleInfo.CanUse);
        }
        Merge(clientData.VehicleWeapon, netData.VehicleWeapon);
        Merge(clientData.GoodsInfo, netData.GoodsInfo);
    }

    /// <summary>
    /// Updates the data of a scene object. Only a null reference is turned away here; otherwise
    /// Merge decides for each part whether it was received.
    /// </summary>
    public static void UpdateFromClientData(SceneObjectUpdateClient clientData, SceneObjectUpdateClient? netData)
    {
        if (netData == null)
            return;
        Merge(clientData.Transform, netData.Transform);
        Merge(clientData.Object, netData.Object);
        Merge(clientData.BaseStatus, netData.BaseStatus);
        Merge(clientData.ObjectStatus, netData.ObjectStatus);
        Merge(clientData.ArticleInfo, netData.ArticleInfo);
        Merge(clientData.PlantInfo, netData.PlantInfo);
        Merge(clientData.ProduceInfo, netData.ProduceInfo);
        Merge(clientData.LockInfo, netData.LockInfo);
        Merge(clientData.Backpack, netData.Backpack);
        Merge(clientData.PermissionInfo, netData.PermissionInfo);
        Merge(clientData.HarvestObjectInfo, netData.HarvestObjectInfo);
        Merge(clientData.FurnitureInfo, netData.FurnitureInfo);
        Merge(clientData.SupplyInfo, netData.SupplyInfo);
        Merge(clientData.MovementInfo, netData.MovementInfo);
        Merge(clientData.InteractInfo, netData.InteractInfo);
    }

    /// <summary>
    /// Updates the transform and shape of an area trigger, each only if it was received.
    /// </summary>
    public static void UpdateFromClientData(AreaTriggerUpdateClient clientData, AreaTriggerUpdateClient? netData)
    {
        if (netData == null)
            return;
        Merge(clientData.Transform, netData.Transform);
        Merge(clientData.AreaShape, netData.AreaShape);
    }

    /// <summary>
    /// Copies experience and level, the only statistics taken over. Despite its name, source is the
    /// object that is written to. Neither argument may be null.
    /// </summary>
    public static void UpdateFromClientData(StatisticsInfoClient source, StatisticsInfoClient netData)
    {
        if (netData.IsNull)
            return;
        source.SetRoleExp(netData.RoleExp);
        source.SetRoleLevel(netData.RoleLevel);
    }

    /// <summary>
    /// Copies a received part into the stored one unless it is IsNull. The stored object stays the
    /// same instance, so references to it elsewhere remain valid. Both arguments must be objects,
    /// as IsNull is read from the received one.
    /// </summary>
    static void Merge<T>(T kept, T received) where T : IClientData, ICopies<T>
    {
        if (!received.IsNull)
            kept.CloneFromClientData(received);
    }

    /// <summary>
    /// Adds copies of the received entries behind the kept ones. The old count has to be read
    /// before the list grows: with 2 kept and 3 received entries, start is 2 and the indexes 2 to 4
    /// are filled. An empty received list adds nothing.
    /// </summary>
    static void Append<T>(ListClientData<T> kept, ListClientData<T> received) where T : class, IClientData, IReference, ICopies<T>, new()
    {
        var start = kept.Count;
        kept.ExpandSize(received.Count);
        for (var i = 0; i < received.Count; i++)
            kept[start + i].CloneFromClientData(received[i]);
    }

    /// <summary>
    /// Makes the kept list match the received one, entry by entry. IsNull and empty differ: an
    /// IsNull list leaves the kept entries alone, while an empty one resizes the list to 0. With 5
    /// kept and 2 received entries, the list shrinks to 2 and both are overwritten.
    /// </summary>
    static void Replace<T>(ListClientData<T> kept, ListClientData<T> received) where T : class, IClientData, IReference, ICopies<T>, new()
    {
        if (received.IsNull)
            return;
        // The size has to be set before the loop, which writes into existing entries by index.
        kept.Resize(received.Count);
        for (var i = 0; i < received.Count; i++)
            kept[i].CloneFromClientData(received[i]);
    }
}
