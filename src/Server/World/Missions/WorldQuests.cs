using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Small jobs that one takes in passing. Pizza is the only one: some doors, drawn by chance, and more money for who is quick. What is open lies
/// with what the player owns, so that it outlasts everything.
sealed class WorldQuests : Feature
{
    /// Metres to where a job is given, and to a door.
    const float Reach = 5;

    /// Seconds for each door in which the whole tip is earned, and after which only half of it is.
    const double Quick = 45, Slow = 150;

    readonly Dictionary<ulong, double> begun = [];

    /// <summary>By role, where and when somebody has delivered last, or has taken the job.</summary>
    readonly Dictionary<ulong, (Vector3 Place, double At)> last = [];

    public WorldQuests(GameServer server) : base(server)
    {
        Answer(SceneCmd.AcceptWorldQuest, Accept);
        Answer(SceneCmd.DeliverPizza, Deliver);
        Answer(SceneCmd.FinishWorldQuest, GiveUp);
        // He has read how it ended.
        Answer(SceneCmd.EndWorldQuest, (Citizen citizen, EndWorldQuestReq request) =>
        {
            if (citizen.Affairs.WorldQuestInfo?.QuestInfo is { State: not WorldQuestState.Doing } ended && ended.QuestCfgId == request.QuestCfgId)
            {
                citizen.Affairs.WorldQuestInfo = null;
                Server.Features.Get<Affairs>().Save(citizen);
            }
            return new NullRes();
        });
    }

    internal static bool IsBusy(Citizen citizen) => citizen.Affairs.WorldQuestInfo?.QuestInfo is { State: WorldQuestState.Doing };

    NullRes Accept(Citizen citizen, AcceptWorldQuestReq request)
    {
        if (!Server.Tables.WorldQuest.TryGetValue(request.QuestCfgId, out var quest)
            || !Server.Tables.DeliveryPizza.TryGetValue(quest.id, out var pizza))
            throw new RefusedException("There is no such job.", Refusal.NotOffered);
        if (Vector3.Distance(citizen.Role.Place, quest.acceptPosition) > Reach)
            throw new RefusedException("It is given elsewhere.", Refusal.TooFar);
        if (Server.Features.Get<Runs>().IsBusy(citizen))
            throw new RefusedException("He is busy.", Refusal.BusyElsewhere);
        if (citizen.State.WantedStatusInfo is { WantedLevel: > 0 })
            throw new RefusedException("The police looks for him.", Refusal.NotWhileWanted);
        var doors = Server.Tables.DeliverPizzaPosition.Values.Where(door => door.groupId == pizza.positionGroupId).ToArray();
        Universe.Random.Shuffle(doors);
        var list = new PizzaQuestProto();
        foreach (var door in doors.Take(pizza.randomNum))
            list.PizzaPositionList.Add(new PizzaPositionProto { CfgId = door.id });
        citizen.Affairs.WorldQuestInfo = new WorldQuestCompProto
        {
            QuestInfo = new WorldQuestProto
            {
                QuestCfgId = quest.id, State = WorldQuestState.Doing,
                QuestInfo = new WorldQuestEnumProto { EnumType = WorldQuestEnumProtoType.Pizza, Pizza = list },
            },
        };
        begun[citizen.Role.Id] = Universe.Now;
        last[citizen.Role.Id] = (quest.acceptPosition, Universe.Now);
        Tell(citizen);
        return new NullRes();
    }

    /// Each door pays, and the last one the tip.
    NullRes Deliver(Citizen citizen, DeliverPizzaReq request)
    {
        if (!IsBusy(citizen) || citizen.Affairs.WorldQuestInfo!.QuestInfo is not { QuestInfo.Pizza: { } list } quest
            || list.PizzaPositionList.Find(place => place.CfgId == request.PositionId) is not { IsArrived: false } door)
            throw new RefusedException("Nobody there has ordered.");
        if (citizen.Vitals.IsDead || citizen.Seat != null
            || Vector3.Distance(citizen.Role.Place, Server.Tables.DeliverPizzaPosition[door.CfgId].position) > Reach)
            throw new RefusedException("He must stand at the door.", Refusal.TooFar);
        if (last.TryGetValue(citizen.Role.Id, out var before)
            && Universe.Now - before.At < Vector3.Distance(before.Place, citizen.Role.Place) / VehicleLimits.Of(default).Cruise)
            throw new RefusedException("Nobody is so fast.", Refusal.TooOften);
        last[citizen.Role.Id] = (citizen.Role.Place, Universe.Now);
        var pizza = Server.Tables.DeliveryPizza[quest.QuestCfgId];
        Server.Database.Things.Together(() =>
        {
            door.IsArrived = true;
            var money = pizza.money;
            if (list.PizzaPositionList.All(static place => place.IsArrived))
            {
                quest.State = WorldQuestState.Success;
                money += Tip(citizen, pizza, list.PizzaPositionList.Count);
                Server.Features.Get<Levels>().Add(citizen, pizza.exp);
            }
            Server.Features.Get<Ledger>().Earn(citizen, money);
            Tell(citizen);
            return true;
        });
        return new NullRes();
    }

    int Tip(Citizen citizen, DeliveryPizza pizza, int doors)
    {
        var time = begun.Remove(citizen.Role.Id, out var start) ? (Universe.Now - start) / doors : Slow;
        return (int)(pizza.moneyExtra * (1 - 0.5 * Math.Clamp((time - Quick) / (Slow - Quick), 0, 1)));
    }

    NullRes GiveUp(Citizen citizen, FinishWorldQuestReq request)
    {
        if (!IsBusy(citizen))
            throw new RefusedException("He has no job.");
        citizen.Affairs.WorldQuestInfo!.QuestInfo!.State = WorldQuestState.Failed;
        Tell(citizen);
        return new NullRes();
    }

    void Tell(Citizen citizen)
    {
        Server.Features.Get<Affairs>().Save(citizen);
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { WorldQuestInfo = citizen.Affairs.WorldQuestInfo });
    }
}
