using Veyra.Protocol;

namespace Veyra.Server.World;

/// What is done with things in the bag: they are eaten, used up or dropped, as far as the table ItemBase allows it.
sealed class Bags : Feature
{
    /// What eating does: the first of five rows, and how much health each gives.
    const int FirstMeal = 6020008, Health = 20;

    public Bags(GameServer server) : base(server)
    {
        Answer(SceneCmd.UseProps, UseUp);
        Answer(SceneCmd.DropItem, PutDown);
        Answer(SceneCmd.DropDungeonItem, PutDownInRun);
    }

    Ledger Ledger => Server.Features.Get<Ledger>();

    void UseUp(Citizen citizen, UsePropsReq request)
    {
        if (request.PropId == ItemNumbers.RepairTool)
        {
            Server.Features.Get<Repairs>().Mend(citizen, request.TargetEntityId);
            return;
        }
        var item = Find(citizen, request.CellIndex, 1, ItemActions.Use, ItemActions.Drink);
        if (Server.Features.Get<Weapons>().PartOf(item) is { } part)
        {
            Server.Features.Get<Weapons>().Mount(citizen, part, request.CellIndex);
            return;
        }
        Ledger.Change(citizen, goods => goods.TakeFrom(request.CellIndex));
        Feed(citizen, item);
    }

    /// <summary>Gives the health of a meal or drink, from the bag as from the hand. Other things do nothing here.</summary>
    internal void Feed(Citizen citizen, int item)
    {
        if (Server.Tables.ItemBase.GetValueOrDefault(item)?.useEffect is >= FirstMeal and < FirstMeal + 5 and var effect)
            citizen.Vitals.Heal(Health * (effect - FirstMeal + 1));
    }

    /// It lies there, or it is still in the bag. What is more than anybody may have lying about stays in the bag, too.
    void PutDown(Citizen citizen, DropItemReq request)
    {
        var item = Find(citizen, request.SourceCellIndex, request.Quantity, ItemActions.Drop);
        var count = Math.Min(request.Quantity, GroundFinds.MostDropped);
        Ledger.Change(citizen, goods => goods.TakeFrom(request.SourceCellIndex, count),
            keep: () => Server.Features.Get<GroundFinds>().Drop(citizen, new Heap(item, count)));
    }

    /// <summary>In a loot run everything can be put down, from the bag or from the trunk of his car, to carry something better.</summary>
    NullRes PutDownInRun(Citizen citizen, DropDungeonItemReq request)
    {
        if (citizen.Scene is not LootRun || citizen.Vitals.IsDead)
            throw new RefusedException("Nobody does that here.", Refusal.NotOffered);
        if (request.FromVehicle != null && !Server.Features.Get<Garages>().IsAtOwn(citizen, LootRunRules.FloorSize))
            throw new RefusedException("He isn't at his car.", Refusal.TooFar);
        var slot = request.FromVehicle ?? request.FromBackpack;
        var from = request.FromVehicle != null ? citizen.Goods.Trunk : citizen.Goods.Bag;
        if (slot == null || from.HeapIn(slot.CellIndex) is not { } heap || slot.ItemNum < 1 || heap.Count < slot.ItemNum)
            throw new RefusedException("He doesn't have that.", Refusal.TooFewThings);
        var count = Math.Min(slot.ItemNum, GroundFinds.MostDropped);
        var left = from.Take(slot.CellIndex, count, out var fallen);
        Ledger.Change(citizen,
            goods => goods.Now = request.FromVehicle != null ? goods.Now with { Trunk = left } : goods.Now with { Bag = left },
            keep: () => Server.Features.Get<GroundFinds>().Drop(citizen, fallen));
        return new NullRes();
    }

    /// The item in his own cell, of which there are so many, and with which one may do one of these.
    int Find(Citizen citizen, int cell, int count, params ReadOnlySpan<int> actions)
    {
        if (citizen.Vitals.IsDead || citizen.Seat != null)
            throw new RefusedException("He has no hand free.");
        var held = citizen.Goods.Bag.HeapIn(cell);
        if (held == null || count < 1 || held.Count < count)
            throw new RefusedException("He doesn't have that.", Refusal.TooFewThings);
        foreach (var action in actions)
            if (Server.Tables.ItemBase.GetValueOrDefault(held.Item)?.actionArray.Contains(action) == true)
                return held.Item;
        throw new RefusedException($"Nobody can do that with item {held.Item}.");
    }
}
