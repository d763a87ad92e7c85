using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// What people hold in their hands, or have ready for them. It is kept, and shops sell more of it.
sealed class Hands : Feature
{
    /// Who arrives for the first time has these, and one of them in his hand: each his own.
    static readonly int[] welcomes = [101, 102, 103, 104];

    /// Bare hands.
    const int None = -1;

    /// Places for what one has ready.
    const int Most = 8;

    readonly Shelf<EquipmentCompProto> shelf;

    public Hands(GameServer server) : base(server)
    {
        shelf = new(server.Database, "hands");
        Answer(SceneCmd.ChangeNowHandhold, Take);
        Answer(SceneCmd.StartUseHandhold, Use);
        Answer(SceneCmd.DestroyHandhold, ThrowAway);
    }

    internal override void Enter(Citizen citizen)
    {
        var hands = new EquipmentCompProto
        {
            ActiveWeaponCellIndex = None, ActiveThrowItemCellIndex = None,
            ActiveHandheldCellIndex = (int)(citizen.Role.Id % (ulong)welcomes.Length),
        };
        if (shelf.Find(citizen.Role.Id) is { } kept)
            foreach (var place in kept.HandholdList)
                hands.HandholdList.Add(new HandholdCellProto { ItemInfo = place.ItemInfo });
        else
            foreach (var item in welcomes)
                hands.HandholdList.Add(new HandholdCellProto { ItemInfo = new NormalItemProto { PropId = item, Quantity = 1 } });
        if (Find(hands, hands.ActiveHandheldCellIndex) == null)
            hands.ActiveHandheldCellIndex = hands.HandholdList.FindIndex(static place => place.ItemInfo != null);
        // Nobody robs a store with a cup in his hand.
        if (citizen.Scene is LootRun)
            hands.ActiveHandheldCellIndex = None;
        citizen.State.EquipProto = hands;
    }

    internal bool IsHeld(int item) => Server.Tables.Item.GetValueOrDefault(item)?.itemType == Config.ConfigEnum.ItemType.Handhold
        && !Server.Features.Get<Throws>().IsThrowable(item);

    internal static int FreePlaces(Citizen citizen) =>
        Most - citizen.State.EquipProto!.HandholdList.Count(static place => place.ItemInfo != null);

    /// Who asks for it knows that there is a place.
    internal void Give(Citizen citizen, int item)
    {
        var hands = citizen.State.EquipProto!;
        var thing = new NormalItemProto { PropId = item, Quantity = 1 };
        if (hands.HandholdList.Find(static place => place.ItemInfo == null) is { } free)
            free.ItemInfo = thing;
        else
            hands.HandholdList.Add(new HandholdCellProto { ItemInfo = thing });
        Save(citizen);
        citizen.Tell(update => update.EquipProto = hands);
    }

    /// What is thrown lies in the bag.
    void Save(Citizen citizen)
    {
        var kept = new EquipmentCompProto();
        foreach (var place in citizen.State.EquipProto!.HandholdList)
            kept.HandholdList.Add(new HandholdCellProto { ItemInfo = IsHeld(place.ItemInfo?.PropId ?? 0) ? place.ItemInfo : null });
        shelf.Put(citizen.Role.Id, kept);
    }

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

    /// Null unless he holds it.
    internal int? ItemIn(Citizen citizen, int cell) =>
        citizen.State.EquipProto is { } hands && hands.ActiveHandheldCellIndex == cell ? Find(hands, cell)?.ItemInfo?.PropId : null;

    /// What is in his hand is his no longer.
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
        held.ItemInfo = null;
        held.Anim = 0;
        hands.ActiveHandheldCellIndex = None;
        Save(citizen);
        citizen.Tell(update => update.EquipProto = hands);
    }

    /// Null for an empty place, and for none.
    static HandholdCellProto? Find(EquipmentCompProto hands, int cell) =>
        (uint)cell < (uint)hands.HandholdList.Count && hands.HandholdList[cell] is { ItemInfo: not null } held ? held : null;
}
