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

    void UseUp(Citizen citizen, UsePropsReq request)
    {
        if (request.PropId == ItemNumbers.RepairTool)
        {
            Server.Features.Get<Repairs>().Mend(citizen, request.TargetEntityId);
            return;
        }
        var item = Find(citizen, request.CellIndex, 1, ItemActions.Use, ItemActions.Drink);
        var news = new UserDataProto();
        if (Server.Features.Get<Weapons>().PartOf(item) is { } part)
        {
            Server.Features.Get<Weapons>().Mount(citizen, part, request.CellIndex, news);
            citizen.Session.Push(SceneCmd.UpdateUserData, news);
            return;
        }
        Server.Features.Get<Belongings>().TakeFrom(citizen, request.CellIndex, 1, news);
        Server.Features.Get<Belongings>().Save(citizen);
        Feed(citizen, item);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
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
        var news = new UserDataProto();
        Server.Database.Things.Together(() =>
        {
            Server.Features.Get<Belongings>().TakeFrom(citizen, request.SourceCellIndex, count, news);
            Server.Features.Get<Belongings>().Save(citizen);
            Server.Features.Get<GroundFinds>().Drop(citizen, item, count);
            return true;
        });
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
    }

    /// <summary>In a loot run everything can be put down, from the bag or from the trunk of his car, to carry something better.</summary>
    NullRes PutDownInRun(Citizen citizen, DropDungeonItemReq request)
    {
        if (citizen.Scene is not LootRun || citizen.Vitals.IsDead)
            throw new RefusedException("Nobody does that here.", Refusal.NotOffered);
        if (request.FromVehicle != null && !Server.Features.Get<Garages>().IsAtOwn(citizen, LootRunRules.FloorSize))
            throw new RefusedException("He isn't at his car.", Refusal.TooFar);
        var from = request.FromVehicle != null ? citizen.Belongings.TrunkBackpackInfo?.Backpack : citizen.Belongings.BackpackInfo;
        var slot = request.FromVehicle ?? request.FromBackpack;
        var cell = from?.BackCellList.Find(cell => cell.CellIndex == slot?.CellIndex);
        if (cell?.ItemInfo?.Item is not { } held || slot!.ItemNum < 1 || held.Quantity < slot.ItemNum)
            throw new RefusedException("He doesn't have that.", Refusal.TooFewThings);
        var count = Math.Min(slot.ItemNum, GroundFinds.MostDropped);
        var news = new UserDataProto();
        Server.Database.Things.Together(() =>
        {
            Server.Features.Get<GroundFinds>().Drop(citizen, held.PropId, count, [.. held.Attributes]);
            if ((held.Quantity -= count) == 0)
                cell.ItemInfo = null;
            Server.Features.Get<Belongings>().Save(citizen);
            return true;
        });
        if (request.FromVehicle != null)
            news.TrunkBackpackInfo = Trunks.Tell(from!, cell);
        else
            Server.Features.Get<Belongings>().Tell(citizen, cell, news);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
        return new NullRes();
    }

    /// The item in his own cell, of which there are so many, and with which one may do one of these.
    int Find(Citizen citizen, int cell, int count, params ReadOnlySpan<int> actions)
    {
        if (citizen.Vitals.IsDead || citizen.Seat != null)
            throw new RefusedException("He has no hand free.");
        var held = citizen.Belongings.BackpackInfo!.BackCellList.FirstOrDefault(one => one.CellIndex == cell)?.ItemInfo?.Item;
        if (held == null || count < 1 || held.Quantity < count)
            throw new RefusedException("He doesn't have that.", Refusal.TooFewThings);
        foreach (var action in actions)
            if (Server.Tables.ItemBase.GetValueOrDefault(held.PropId)?.actionArray.Contains(action) == true)
                return held.PropId;
        throw new RefusedException($"Nobody can do that with item {held.PropId}.");
    }
}
