using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// Holds what a player's client knows of the player besides goods: contacts, the current job, and the weapon wheel. Each change is told to
/// the client.
/// </summary>
sealed class Affairs(GameServer server) : Feature(server)
{
    readonly Shelf<StoredAffairs> shelf = new(server.Database, "affairs");

    internal override void Enter(Citizen citizen)
    {
        var role = citizen.Role.Id;
        var stored = shelf.Find(role);
        // Earlier servers stored affairs in the same message as goods, and the next change of the goods overwrites that message.
        if (stored == null && Server.Database.Find("belongings", role) is { } goods && OldSaves.AffairsOf(goods) is { } old)
            shelf.Put(role, stored = old);
        citizen.Affairs = Read(stored ?? new([], [], null, []));
    }

    /// <summary>
    /// Stores the weapon wheel, whose changes aren't stored one by one. Skipped if the player already has a newer connection, whose wheel
    /// is the current one.
    /// </summary>
    internal override void Leave(Citizen citizen)
    {
        if (Server.Online.GetValueOrDefault(citizen.Role.AccountId) is not { } newest || newest == citizen.Session)
            Save(citizen);
    }

    internal void ChangeContacts(Citizen citizen, Action<ContactProto> change)
    {
        change(citizen.Affairs.ContactInfo!);
        Save(citizen);
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { ContactInfo = citizen.Affairs.ContactInfo });
    }

    /// <summary>Replaces the job, or removes it with null. The client removes it by itself once the player has read its result.</summary>
    internal void ChangeJob(Citizen citizen, WorldQuestProto? job)
    {
        citizen.Affairs.WorldQuestInfo = job == null ? null : new WorldQuestCompProto { QuestInfo = job };
        Save(citizen);
        if (job != null)
            citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { WorldQuestInfo = citizen.Affairs.WorldQuestInfo });
    }

    /// <summary>
    /// Changes the weapon wheel, which is stored when the player leaves the scene. With <paramref name="isTold"/> false, the caller sends
    /// the wheel to the client later, together with the bag.
    /// </summary>
    internal static void ChangeWheel(Citizen citizen, Action<CommonWheelProto> change, bool isTold = true)
    {
        change(WheelOf(citizen));
        if (isTold)
            citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { CommonWheel = citizen.Affairs.CommonWheel });
    }

    internal static CommonWheelProto WheelOf(Citizen citizen) =>
        citizen.Affairs.CommonWheel!.WheelList.Find(static wheel => wheel.WheelCfgId == WeaponWheel.Number)!;

    void Save(Citizen citizen) => shelf.Put(citizen.Role.Id, Write(citizen.Affairs));

    internal static StoredAffairs Write(UserDataProto affairs)
    {
        var job = affairs.WorldQuestInfo?.QuestInfo;
        return new([.. (affairs.ContactInfo?.ContactInfo ?? []).Select(static one => one.ContactId)],
            (affairs.ContactInfo?.ContactRelationInfo ?? []).ToDictionary(static one => one.ContactId, static one => one.Favorability),
            job == null ? null : new(job.QuestCfgId, job.State,
                (job.QuestInfo?.Pizza?.PizzaPositionList ?? []).ToDictionary(static door => door.CfgId, static door => door.IsArrived)),
            (affairs.CommonWheel?.WheelList.Find(static wheel => wheel.WheelCfgId == WeaponWheel.Number)?.SlotList ?? [])
                .ToDictionary(static slot => slot.SlotCfgId, static slot => slot.BackpackCellIndex));
    }

    static UserDataProto Read(StoredAffairs stored)
    {
        var contacts = new ContactProto();
        foreach (var contact in stored.Contacts)
            contacts.ContactInfo.Add(new ContactInfoProto { ContactId = contact });
        foreach (var (dancer, liking) in stored.Liking)
            contacts.ContactRelationInfo.Add(new ContactRelationProto { ContactId = dancer, Favorability = liking });
        var wheel = new CommonWheelProto { WheelCfgId = WeaponWheel.Number };
        foreach (var (slot, cell) in stored.Wheel)
            wheel.SlotList.Add(new CommonSlotProto { SlotCfgId = slot, BackpackCellIndex = cell });
        return new UserDataProto
        {
            ContactInfo = contacts, CommonWheel = new CommonWheelCompProto { WheelList = { wheel } },
            WorldQuestInfo = stored.Job is { } job ? new WorldQuestCompProto { QuestInfo = Read(job) } : null,
        };
    }

    static WorldQuestProto Read(StoredJob job)
    {
        var doors = new PizzaQuestProto();
        foreach (var (door, isDone) in job.Doors)
            doors.PizzaPositionList.Add(new PizzaPositionProto { CfgId = door, IsArrived = isDone });
        return new WorldQuestProto
        {
            QuestCfgId = job.Quest, State = job.State,
            QuestInfo = new WorldQuestEnumProto { EnumType = WorldQuestEnumProtoType.Pizza, Pizza = doors },
        };
    }
}
