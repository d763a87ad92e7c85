/*
 * Transfer answers the request: it checks place and weight first, then has Move shift the items
 * within one Ledger change, so bag and trunk are replaced together.
 */
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Moves things between a player's bag and trunk. Weapons stay in the bag.</summary>
sealed class Trunks : Feature
{
    public Trunks(GameServer server) : base(server) => Answer(SceneCmd.TransferItem, Transfer);

    void Transfer(Citizen citizen, TransferItemReq request)
    {
        if (citizen.Vitals.IsDead || !Server.Features.Get<Garages>().IsAtOwn(citizen))
            throw new RefusedException("The player isn't at their car.", Refusal.TooFar);
        // Only the way into the bag is weighed, with the requested count instead of the whole
        // heap's. An empty cell skips this check.
        if (request.VehicleToBackpack is { } wanted && citizen.Goods.Trunk.HeapIn(wanted.CellIndex) is { } heap)
            Server.Features.Get<LootRuns>().CheckWeight(citizen, heap with { Count = wanted.ItemNum });
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            // Move works on these locals through ref. If it throws, the assignment to goods.Now
            // below isn't reached.
            var (bag, trunk) = (goods.Now.Bag, goods.Now.Trunk);
            // If a request names both directions, only the one into the trunk is carried out.
            if (request.BackpackToVehicle is { } stored)
                Move(ref bag, ref trunk, stored);
            else if (request.VehicleToBackpack is { } taken)
                Move(ref trunk, ref bag, taken);
            else
                throw new RefusedException("The request doesn't move anything.");
            goods.Now = goods.Now with { Bag = bag, Trunk = trunk };
        });
    }

    void Move(ref Bag from, ref Bag to, ItemSlotInfo slot)
    {
        from = from.Take(slot.CellIndex, slot.ItemNum, out var taken);
        to = to.Add(taken, Server.Features.Get<Ledger>().LiesAlone(taken.Item));
    }
}
