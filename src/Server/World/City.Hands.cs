/*
 * Changes what a citizen holds, as an index into his list of handheld cells. Each request runs
 * under the door lock, ignores cells that Find rejects, and stamps EquippedIn with the next frame.
 * Welcome supplies the first item without either.
 */
using Engine;
using Veyra.NetModule;

namespace Veyra.Server.World;

/// What people hold in their hands.
[StandIn("the shops that sell it")]
sealed partial class City
{
    /// Who arrives gets one of these.
    static readonly int[] welcomes = [101, 102, 103];

    internal void TakeInHand(Citizen citizen, int cell)
    {
        lock (door)
            if (Find(citizen, cell) != null)
                (citizen.Equipment.ActiveHandheldCellIndex, citizen.EquippedIn) = (cell, frame + 1);
    }

    /// <summary>
    /// After ThrowAway the active index is -1, which Find's unsigned comparison rejects, so nothing
    /// happens.
    /// </summary>
    internal void Use(Citizen citizen, int anim)
    {
        lock (door)
            if (Find(citizen, citizen.Equipment.ActiveHandheldCellIndex) is { } held && anim is >= 0 and <= 2)
                (held.Anim, citizen.EquippedIn) = (anim, frame + 1);
    }

    internal void ThrowAway(Citizen citizen, int cell)
    {
        // The emptied cell stays in the list, so the indexes of the others remain valid.
        lock (door)
            if (Find(citizen, cell) is { } held)
                (held.ItemInfo, held.Anim, citizen.Equipment.ActiveHandheldCellIndex, citizen.EquippedIn) = (null, 0, -1, frame + 1);
    }

    static void Welcome(Citizen citizen)
    {
        // Entity 7 gets 102, since 7 % 3 is 1. Index 0 below is this item only if the list was
        // empty.
        citizen.Equipment.HandholdList.Add(new HandholdCellProto { ItemInfo = new NormalItemProto { PropId = welcomes[citizen.Entity % (ulong)welcomes.Length] } });
        citizen.Equipment.ActiveHandheldCellIndex = 0;
    }

    /// Null for an empty place, and for none.
    static HandholdCellProto? Find(Citizen citizen, int cell) =>
        (uint)cell < (uint)citizen.Equipment.HandholdList.Count && citizen.Equipment.HandholdList[cell] is { ItemInfo: not null } held ? held : null;
}
