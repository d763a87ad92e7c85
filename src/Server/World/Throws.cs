/*
 * Lets a player take a throwable item from the bag into the hand and throw it. Hold fills a hand
 * cell and makes it active; Throw checks the request against that cell, takes one item from the
 * bag, notes the time and tells the others. MayBurst later checks a burst against that note. The
 * hands are the player's own EquipProto, changed in place.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// What people throw: it leaves the hand, and the next one comes out of the bag.
sealed class Throws : Feature
{
    /// The slot of the wheel for it.
    internal const int Slot = 7;

    /// Metres a second that nobody exceeds, and seconds within which something may burst afterwards.
    const float Fastest = 30;
    const double Fuse = 10;

    /// The place in the hands, behind the small things.
    const int None = -1;

    /// <summary>
    /// Keyed by entity; a new throw replaces the entry of the one before.
    /// </summary>
    readonly Dictionary<ulong, (double Time, int Left)> thrown = [];

    public Throws(GameServer server) : base(server) => Answer(SceneCmd.ThrowHandhold, Throw);

    internal override void Leave(Citizen citizen) => thrown.Remove(citizen.Entity);

    /// <summary>
    /// The first required flag of the wheel's slot decides. A missing row or an empty flag list
    /// means false.
    /// </summary>
    internal bool IsThrowable(int item) => Server.Tables.QuickActionSlot.GetValueOrDefault(Slot)?.requiredFlags is [var flag, ..]
        && Server.Tables.ItemBase.GetValueOrDefault(item)?.itemFlags.Contains(flag) == true;

    /// Something of his bag comes into his hand.
    internal void Hold(Citizen citizen, int cell)
    {
        var held = Find(citizen, cell) ?? throw new RefusedException("He has nothing to throw.");
        var hands = citizen.State.EquipProto!;
        // Reuses the cell that holds something throwable; otherwise a new one goes to the end, so
        // with two cells it gets index 2.
        var place = hands.HandholdList.FindIndex(one => IsThrowable(one.ItemInfo?.PropId ?? 0));
        if (place < 0)
        {
            place = hands.HandholdList.Count;
            hands.HandholdList.Add(new HandholdCellProto());
        }
        // A separate object, so that Throw can lower the count in the hand without touching the
        // item in the bag.
        hands.HandholdList[place].ItemInfo = new NormalItemProto { PropId = held.PropId, Quantity = held.Quantity };
        hands.ActiveHandheldCellIndex = place;
        hands.ActiveWeaponCellIndex = None;
    }

    /// Once for each that he has thrown, within 45 metres.
    internal bool MayBurst(Citizen citizen, Vector3 place)
    {
        const float farthest = 60;
        // Measured from where the thrower is now, not from where he threw.
        return thrown.TryGetValue(citizen.Entity, out var last) && last.Left > 0 && Universe.Now - last.Time < Fuse
            && Vector3.Distance(place, citizen.Role.Place) < farthest;
    }

    void Throw(Citizen citizen, ThrowHandholdReq request)
    {
        var hands = citizen.State.EquipProto!;
        // As uint, the index -1 becomes 4294967295, so one comparison rejects both an empty hand
        // and an index past the end. The negated speed test also rejects NaN, for which every
        // comparison is false.
        if (citizen.Vitals.IsDead || (uint)hands.ActiveHandheldCellIndex >= (uint)hands.HandholdList.Count
            || hands.HandholdList[hands.ActiveHandheldCellIndex].ItemInfo is not { } held || held.PropId != request.ThrowItem || !IsThrowable(held.PropId)
            || request.ThrowDirection is not { } way || !(Scene.Of(way).Length() <= Fastest))
            throw new RefusedException("That isn't in his hand.");
        var news = new UserDataProto();
        Server.Features.Get<Belongings>().Take(citizen, held.PropId, 1, news);
        Server.Features.Get<Belongings>().Save(citizen);
        // With 3 in the hand, 2 stay ready; with 1, the cell is emptied and nothing is active.
        if (--held.Quantity <= 0)
        {
            hands.HandholdList[hands.ActiveHandheldCellIndex].ItemInfo = null;
            hands.ActiveHandheldCellIndex = None;
        }
        thrown[citizen.Entity] = (Universe.Now, 1);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
        citizen.Tell(update => update.EquipProto = hands);
        citizen.TellNews(update => update.ThrowItemSyncInfo = new ThrowItemSyncData
        {
            HandholdSyncData = new ThrowHandholdSyncData { ThrowItem = request.ThrowItem, ThrowDirection = way },
        });
    }

    /// <summary>
    /// Searches by CellIndex, as the position in the list may differ. Null if the cell is missing
    /// or empty.
    /// </summary>
    static NormalItemProto? Find(Citizen citizen, int cell) =>
        citizen.Belongings.BackpackInfo!.BackCellList.Find(own => own.CellIndex == cell)?.ItemInfo?.Item;
}
