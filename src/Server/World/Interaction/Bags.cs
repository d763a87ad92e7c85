using Veyra.Protocol;

namespace Veyra.Server.World;

/// What is done with things in the bag: they are eaten, used up or dropped, as far as the table ItemBase allows it.
sealed class Bags : Feature
{
    /// Rows of the table ItemAction.
    const int Use = 1, Drop = 3;

    /// What eating does: the first of five rows, and how much health each gives.
    const int FirstMeal = 6020008, Health = 20;

    public Bags(GameServer server) : base(server)
    {
        Answer(SceneCmd.UseProps, UseUp);
        Answer(SceneCmd.DropItem, PutDown);
    }

    void UseUp(Citizen citizen, UsePropsReq request)
    {
        if (request.PropId == Repairs.Tool)
        {
            Server.Features.Get<Repairs>().Mend(citizen, request.TargetEntityId);
            return;
        }
        var item = Find(citizen, request.CellIndex, 1, Use);
        var effect = Server.Tables.ItemBase[item].useEffect;
        var news = new UserDataProto();
        if (Server.Features.Get<Weapons>().PartOf(item) is { } part)
        {
            Server.Features.Get<Weapons>().Mount(citizen, part, request.CellIndex, news);
            citizen.Session.Push(SceneCmd.UpdateUserData, news);
            return;
        }
        Server.Features.Get<Belongings>().TakeFrom(citizen, request.CellIndex, 1, news);
        Server.Features.Get<Belongings>().Save(citizen);
        if (effect is >= FirstMeal and < FirstMeal + 5)
            citizen.Vitals.Heal(Health * (effect - FirstMeal + 1));
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
    }

    /// It lies there, or it is still in the bag. What is more than anybody may have lying about stays in the bag, too.
    void PutDown(Citizen citizen, DropItemReq request)
    {
        var item = Find(citizen, request.SourceCellIndex, request.Quantity, Drop);
        var count = Math.Min(request.Quantity, Things.MostDropped);
        var news = new UserDataProto();
        Server.Database.Things.Together(() =>
        {
            Server.Features.Get<Belongings>().TakeFrom(citizen, request.SourceCellIndex, count, news);
            Server.Features.Get<Belongings>().Save(citizen);
            Server.Features.Get<Things>().Drop(citizen, item, count);
            return true;
        });
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
    }

    /// The item in his own cell, of which there are so many, and with which one may do this.
    int Find(Citizen citizen, int cell, int count, int action)
    {
        if (citizen.Vitals.IsDead || citizen.Seat != null)
            throw new RefusedException("He has no hand free.");
        var held = citizen.Belongings.BackpackInfo!.BackCellList.FirstOrDefault(one => one.CellIndex == cell)?.ItemInfo?.Item;
        if (held == null || count < 1 || held.Quantity < count)
            throw new RefusedException("He doesn't have that.", Refusal.TooFewThings);
        return Server.Tables.ItemBase.GetValueOrDefault(held.PropId)?.actionArray.Contains(action) == true ? held.PropId
            : throw new RefusedException($"Nobody can do {action} with item {held.PropId}.");
    }
}
