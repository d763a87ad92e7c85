using Veyra.Protocol;

namespace Veyra.Server.World;

/// What people hold in their hands.
[StandIn("the shops that sell it")]
sealed class Hands : Feature
{
    /// Who arrives has these, and one of them in his hand: each his own, also after a lost connection.
    static readonly int[] welcomes = [101, 102, 103, 104];

    /// Bare hands.
    const int None = -1;

    public Hands(GameServer server) : base(server)
    {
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
        foreach (var item in welcomes)
            hands.HandholdList.Add(new HandholdCellProto { ItemInfo = new NormalItemProto { PropId = item, Quantity = 1 } });
        citizen.State.EquipProto = hands;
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

    static void ThrowAway(Citizen citizen, DestroyHandholdReq request)
    {
        var hands = citizen.State.EquipProto!;
        if (Find(hands, request.HandholdCellIndex) is not { } held)
            return;
        held.ItemInfo = null;
        held.Anim = 0;
        hands.ActiveHandheldCellIndex = None;
        citizen.Tell(update => update.EquipProto = hands);
    }

    /// Null for an empty place, and for none.
    static HandholdCellProto? Find(EquipmentCompProto hands, int cell) =>
        (uint)cell < (uint)hands.HandholdList.Count && hands.HandholdList[cell] is { ItemInfo: not null } held ? held : null;
}
