using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Small jobs in the city. The only one is to deliver pizza to a few random doors, with a tip for speed. The current job is stored with the
/// player's affairs, and survives a restart of the server.
/// </summary>
sealed class WorldQuests : Feature
{
    /// <summary>Maximum distance in metres at which a player can take a job, or deliver at a door.</summary>
    const float Reach = 5;

    /// <summary>Seconds for each door within which the player earns the whole tip.</summary>
    const double Quick = 45;

    /// <summary>Seconds for each door after which the player earns only half of the tip.</summary>
    const double Slow = 150;

    /// <summary>Time on the server's clock, in seconds, at which a role has taken its job.</summary>
    readonly Dictionary<ulong, double> begun = [];

    /// <summary>Place and time of the last delivery, or of taking the job, by role.</summary>
    readonly Dictionary<ulong, (Vector3 Place, double At)> last = [];

    public WorldQuests(GameServer server) : base(server)
    {
        Answer(SceneCmd.AcceptWorldQuest, Accept);
        Answer(SceneCmd.DeliverPizza, Deliver);
        Answer(SceneCmd.FinishWorldQuest, GiveUp);
        // The client reports that the player has read the result.
        Answer(SceneCmd.EndWorldQuest, (Citizen citizen, EndWorldQuestReq request) =>
        {
            if (citizen.Affairs.WorldQuestInfo?.QuestInfo is { State: not WorldQuestState.Doing } ended
                && ended.QuestCfgId == request.QuestCfgId)
                Server.Features.Get<Affairs>().ChangeJob(citizen, null);
            return new NullRes();
        });
    }

    internal static bool IsBusy(Citizen citizen) => citizen.Affairs.WorldQuestInfo?.QuestInfo is { State: WorldQuestState.Doing };

    NullRes Accept(Citizen citizen, AcceptWorldQuestReq request)
    {
        if (!Server.Tables.WorldQuest.TryGetValue(request.QuestCfgId, out var quest)
            || !Server.Tables.DeliveryPizza.TryGetValue(quest.id, out var pizza))
            throw new RefusedException("There is no delivery job with this number.", Refusal.NotOffered);
        if (Vector3.Distance(citizen.Role.Place, quest.acceptPosition) > Reach)
            throw new RefusedException("The player isn't at the place where the job is offered.", Refusal.TooFar);
        Server.Features.Get<Runs>().CheckCanBegin(citizen);
        if (citizen.State.WantedStatusInfo is { WantedLevel: > 0 })
            throw new RefusedException("The player is wanted by the police.", Refusal.NotWhileWanted);
        var doors = Server.Tables.DeliverPizzaPosition.Values.Where(door => door.groupId == pizza.positionGroupId).ToArray();
        Universe.Random.Shuffle(doors);
        var list = new PizzaQuestProto();
        foreach (var door in doors.Take(pizza.randomNum))
            list.PizzaPositionList.Add(new PizzaPositionProto { CfgId = door.id });
        begun[citizen.Role.Id] = Universe.Now;
        last[citizen.Role.Id] = (quest.acceptPosition, Universe.Now);
        Server.Features.Get<Affairs>().ChangeJob(citizen, new WorldQuestProto
        {
            QuestCfgId = quest.id, State = WorldQuestState.Doing,
            QuestInfo = new WorldQuestEnumProto { EnumType = WorldQuestEnumProtoType.Pizza, Pizza = list },
        });
        return new NullRes();
    }

    /// <summary>Pays for a delivery, and adds the tip at the last door.</summary>
    NullRes Deliver(Citizen citizen, DeliverPizzaReq request)
    {
        if (!IsBusy(citizen) || citizen.Affairs.WorldQuestInfo!.QuestInfo is not { QuestInfo.Pizza: { } list } quest
            || list.PizzaPositionList.Find(place => place.CfgId == request.PositionId) is not { IsArrived: false } door)
            throw new RefusedException("There is no delivery to make at this door.");
        if (citizen.Vitals.IsDead || citizen.Seat != null
            || Vector3.Distance(citizen.Role.Place, Server.Tables.DeliverPizzaPosition[door.CfgId].position) > Reach)
            throw new RefusedException("The player must stand at the door.", Refusal.TooFar);
        if (last.TryGetValue(citizen.Role.Id, out var before)
            && Universe.Now - before.At < Vector3.Distance(before.Place, citizen.Role.Place) / VehicleLimits.Of(default).Cruise)
            throw new RefusedException("The player reached the door faster than possible.", Refusal.TooOften);
        last[citizen.Role.Id] = (citizen.Role.Place, Universe.Now);
        var pizza = Server.Tables.DeliveryPizza[quest.QuestCfgId];
        Server.Database.SavedThings.Together(() =>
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
            Server.Features.Get<Affairs>().ChangeJob(citizen, quest);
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
            throw new RefusedException("The player has no job.");
        var job = citizen.Affairs.WorldQuestInfo!.QuestInfo!;
        job.State = WorldQuestState.Failed;
        Server.Features.Get<Affairs>().ChangeJob(citizen, job);
        return new NullRes();
    }
}
