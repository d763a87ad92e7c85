using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// Manages the things that players hold in their hands. Each kind of such things in the bag has a place in the player's list.
/// </summary>
sealed class Hands : Feature
{
    /// <summary>Items that every new role gets, one of each. The player starts with one of them in the hand.</summary>
    static readonly int[] welcomes = [101, 102, 103, 104];

    /// <summary>Index that means an empty hand.</summary>
    const int None = -1;

    /// <summary>Animation number of a player who uses the thing in the hand.</summary>
    const int Using = 1;

    /// <summary>
    /// What was in each player's hand at the end of the last visit, and things that still have to be put into the bag: earlier servers
    /// stored them apart from it.
    /// </summary>
    readonly Shelf<WaitingThings> shelf;

    public Hands(GameServer server) : base(server)
    {
        shelf = new(server.Database, "hands");
        Answer(SceneCmd.ChangeNowHandhold, Take);
        Answer(SceneCmd.StartUseHandhold, Use);
        Answer(SceneCmd.DestroyHandhold, ThrowAway);
    }

    Ledger Ledger => Server.Features.Get<Ledger>();

    internal override void Enter(Citizen citizen)
    {
        var hands = new EquipmentCompProto
            { ActiveWeaponCellIndex = None, ActiveThrowItemCellIndex = None, ActiveHandheldCellIndex = None };
        var stored = RecordOf(citizen.Role);
        PutIntoBag(citizen, stored);
        Fill(citizen, hands);
        var held = stored.Held;
        // In a loot run, players start with empty hands. Those who return to it hold the same thing as before.
        if (citizen.Scene is LootRun)
            lock (Universe.Door)
                held = citizen.Scene.FindBefore(citizen.Role)?.Hands is { } last ? HeldIn(last) : 0;
        hands.ActiveHandheldCellIndex = hands.HandholdList.FindIndex(place => place.ItemInfo?.PropId == held);
        citizen.State.EquipProto = hands;
    }

    /// <summary>Stores what the player holds for the next visit. What was held before a loot run is in the hand again after it.</summary>
    internal override void Leave(Citizen citizen)
    {
        if (citizen.Scene is not LootRun)
            shelf.Put(citizen.Role.Id, RecordOf(citizen.Role) with { Held = HeldIn(citizen.State.EquipProto!) });
    }

    /// <summary>Returns the stored record. A role without one is new: it gets the welcome gifts, and one of them into the hand.</summary>
    WaitingThings RecordOf(Role role) =>
        shelf.Find(role.Id) ?? new(welcomes, Held: welcomes[(int)(role.Id % (ulong)welcomes.Length)]);

    /// <summary>Updates the list after a change of the bag, and tells nearby players if it has changed.</summary>
    internal void Follow(Citizen citizen)
    {
        if (citizen.State.EquipProto is { } hands && Fill(citizen, hands))
            citizen.Tell(update => update.EquipProto = hands);
    }

    /// <summary>
    /// Moves the welcome gifts, or the things that were stored apart, into the bag. If it has too little room, nothing is moved until the
    /// next visit.
    /// </summary>
    void PutIntoBag(Citizen citizen, WaitingThings stored)
    {
        var things = stored.Items.Where(IsHeld).Select(static item => new Heap(item)).ToArray();
        if (things.Length > 0 && Ledger.HasRoom(citizen.Goods, things))
            Ledger.Change(citizen.Role.Id, goods => Array.ForEach(things, goods.Add),
                keep: () => shelf.Put(citizen.Role.Id, stored with { Items = [] }));
    }

    /// <summary>
    /// Updates the place and count of each kind of thing in the bag. Kinds keep their places. Returns false if nothing changed.
    /// </summary>
    bool Fill(Citizen citizen, EquipmentCompProto hands)
    {
        var hasChanged = false;
        for (var i = 0; i < hands.HandholdList.Count; i++)
            if (hands.HandholdList[i] is { ItemInfo: { } known } place
                && citizen.Goods.Bag.CountOf(known.PropId) is var count && count != known.Quantity)
            {
                hasChanged = true;
                if (count > 0)
                {
                    place.ItemInfo = new NormalItemProto { PropId = known.PropId, Quantity = count };
                    continue;
                }
                (place.ItemInfo, place.Anim) = (null, 0);
                if (hands.ActiveHandheldCellIndex == i)
                    hands.ActiveHandheldCellIndex = None;
            }
        foreach (var cell in citizen.Goods.Bag.Cells)
        {
            if (cell.Heap is not { Item: var item } || !IsHeld(item) || hands.HandholdList.Exists(place => place.ItemInfo?.PropId == item))
                continue;
            if (hands.HandholdList.Find(static place => place.ItemInfo == null) is not { } free)
                hands.HandholdList.Add(free = new HandholdCellProto());
            free.ItemInfo = new NormalItemProto { PropId = item, Quantity = citizen.Goods.Bag.CountOf(item) };
            hasChanged = true;
        }
        return hasChanged;
    }

    /// <summary>
    /// Tells whether an item from the bag always has a place in the list of things for the hand. Throwable items have one only while the
    /// player holds them.
    /// </summary>
    bool IsHeld(int item) => Server.Tables.Item.GetValueOrDefault(item)?.itemType == Config.ConfigEnum.ItemType.Handhold
        && !Server.Features.Get<Throws>().IsThrowable(item);

    void Take(Citizen citizen, ChangeNowHandholdReq request)
    {
        var hands = citizen.State.EquipProto!;
        if (request.HandholdCellIndex != None && Find(hands, request.HandholdCellIndex) == null)
            return;
        if (Find(hands, hands.ActiveHandheldCellIndex) is { } held)
            held.Anim = 0;
        hands.ActiveHandheldCellIndex = request.HandholdCellIndex;
        Server.Features.Get<Weapons>().PutAway(citizen);
        citizen.Tell(update => update.EquipProto = hands);
    }

    static void Use(Citizen citizen, StartUseHandholdReq request)
    {
        var hands = citizen.State.EquipProto!;
        if (Find(hands, hands.ActiveHandheldCellIndex) is not { } held || request.Anim is < 0 or > 2)
            return;
        held.Anim = request.Anim;
        citizen.Tell(update => update.EquipProto = hands);
    }

    /// <summary>Returns the item in this place of the list; null if the player isn't holding it.</summary>
    internal int? ItemIn(Citizen citizen, int cell) =>
        citizen.State.EquipProto is { } hands && hands.ActiveHandheldCellIndex == cell ? Find(hands, cell)?.ItemInfo?.PropId : null;

    /// <summary>Removes the thing that the player holds, and returns its item.</summary>
    internal int TakeAway(Citizen citizen)
    {
        var hands = citizen.State.EquipProto!;
        var item = hands.HandholdList[hands.ActiveHandheldCellIndex].ItemInfo!.PropId;
        ThrowAway(citizen, new DestroyHandholdReq { HandholdCellIndex = hands.ActiveHandheldCellIndex });
        return item;
    }

    void ThrowAway(Citizen citizen, DestroyHandholdReq request)
    {
        var hands = citizen.State.EquipProto!;
        if (Find(hands, request.HandholdCellIndex) is not { } held)
            return;
        var item = held.ItemInfo!.PropId;
        // Food that is thrown away unused has no effect.
        if (held.Anim == Using && !citizen.Vitals.IsDead)
            Server.Features.Get<Bags>().Feed(citizen, item);
        held.Anim = 0;
        hands.ActiveHandheldCellIndex = None;
        Ledger.Change(citizen, goods => goods.Take(item));
        citizen.Tell(update => update.EquipProto = hands);
    }

    /// <summary>Returns the item in the hand; 0 if there is none.</summary>
    static int HeldIn(EquipmentCompProto hands) => Find(hands, hands.ActiveHandheldCellIndex)?.ItemInfo?.PropId ?? 0;

    /// <summary>Returns null if the index is out of range or the place is empty.</summary>
    static HandholdCellProto? Find(EquipmentCompProto hands, int cell) =>
        (uint)cell < (uint)hands.HandholdList.Count && hands.HandholdList[cell] is { ItemInfo: not null } held ? held : null;
}
