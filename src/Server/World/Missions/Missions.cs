using Veyra.Protocol;
using Veyra.Server.Accounts;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// The missions of the city: who may begin which, where, with whom, and what it earns him.
sealed class Missions : Feature
{
    /// Metres to the ring.
    const float Reach = 5;

    /// Seconds for which somebody has been free before he is called, and in which who began at a ring may go on after the server has stopped.
    const double Leisure = 120, Patience = 300;

    /// Seconds in which a mission that was just failed, or is offered by phone, can begin at once.
    const double Regret = 60;

    /// What a player was called for goes by numbers below this one among the gifts.
    const int CallsAsGifts = -100000;

    /// In frames.
    const int Interval = 30;

    /// By how much a story pays less when one has done it before.
    const int Again = 5;

    readonly Shelf<MissionRecord> shelf;

    readonly Shelf<BestTimes> times;

    /// Since when each has had nothing to do.
    readonly Dictionary<Citizen, double> free = [];

    /// By role, the mission that can begin wherever the player is, and until when: one that was just failed, or is offered by phone.
    readonly Dictionary<ulong, (int Mission, double Until)> atHand = [];

    uint last;
    int frame;

    public Missions(GameServer server) : base(server)
    {
        shelf = new(server.Database, "missions");
        times = new(server.Database, "mission-times");
        last = (uint)(server.Clock.GetUtcNow().ToUnixTimeSeconds() & int.MaxValue);
        Book.Look();
        Answer(SceneCmd.AcceptMission, Accept);
        Answer(SceneCmd.TreasureGiveUp, (Citizen citizen, TreasureGiveUpReq _) =>
        {
            if (citizen.Scene is LootRun)
                Server.Features.Get<LootRuns>().GiveUp(citizen.Role.AccountId);
            else if (Runs.GiveUp(citizen.Role.Id))
                Forget(citizen.Role.Id);
        });
    }

    MissionBook Book => Server.Tables.Missions;

    Runs Runs => Server.Features.Get<Runs>();

    long Now => Universe.Stamp / 1000;

    /// However long he has been at his stage, his time to come back begins now.
    internal override void Leave(Citizen citizen)
    {
        free.Remove(citizen);
        if (Runs.Of(citizen.Role.Id) is { Result: null, Stages: [.., var stage] } run && run.Scene == Universe.City)
            Remember(run, stage.What.missionID);
    }

    internal override void Tick()
    {
        if (++frame % Interval != 0)
            return;
        var isNew = Book.Look();
        foreach (var citizen in Universe.City.People)
            if (!free.TryGetValue(citizen, out var since))
            {
                free[citizen] = Universe.Now;
                Offer(citizen);
                Resume(citizen);
            }
            else
            {
                if (isNew)
                    Offer(citizen);
                if (Runs.IsBusy(citizen) || IsWanted(citizen) || citizen.Vitals.IsDead)
                    free[citizen] = Universe.Now;
                else if (Universe.Now - since > Leisure && Book.All.Values.FirstOrDefault(mission => mission.IsCall
                    && !HasDone(citizen.Role.Id, mission.Number) && IsOpen(citizen, mission)
                    && !Server.Features.Get<Gifts>().HasHad(citizen, CallsAsGifts - mission.Number)) is { } call)
                    Call(citizen, call);
            }
    }

    internal bool HasDone(ulong role, int mission) => RecordOf(role).Won.Contains(mission);

    MissionRecord RecordOf(ulong role) => shelf.Find(role) ?? new MissionRecord();

    bool IsOpen(Citizen citizen, MissionFile mission) => mission.main.preMissionGUIDs.Length == 0
        || Array.TrueForAll(mission.main.preMissionGUIDs, before =>
            Book.All.Values.FirstOrDefault(other => other.main.Guid == before) is { } other && HasDone(citizen.Role.Id, other.Number));

    static bool IsWanted(Citizen citizen) => citizen.State.WantedStatusInfo is { WantedLevel: > 0 };

    /// Each with a ring is a line of its own on his map.
    void Offer(Citizen citizen)
    {
        foreach (var mission in Book.All.Values.Where(static mission => mission is { HasRing: true, main.missionProperties.dungeonId: 0 }))
            Offer(citizen, mission, isCalling: false);
    }

    void Offer(Citizen citizen, MissionFile mission, bool isCalling) =>
        citizen.Session.Push(SceneCmd.PushMissionInfo, new TaskChainDefinitionProto
        {
            TaskChainId = mission.Number, TaskChainName = mission.main.missionProperties.missionName,
            TaskChainEntry = IsOpen(citizen, mission) ? mission.Number : 0,
            Pay = mission.reward.money / PartOf(citizen.Role.Id, mission), IsCalling = isCalling,
        });

    /// <summary>Nobody is called twice: whoever says no, or gives up later, finds the mission at its ring and in the phone.</summary>
    void Call(Citizen citizen, MissionFile mission) => Server.Features.Get<Gifts>().Give(citizen, CallsAsGifts - mission.Number, () =>
    {
        atHand[citizen.Role.Id] = (mission.Number, Universe.Now + Regret);
        Offer(citizen, mission, isCalling: true);
        return true;
    });

    void Accept(Citizen citizen, AcceptMissionReq request)
    {
        if (!Book.All.TryGetValue(request.MainMissionId, out var mission) || !mission.HasRing || !IsOpen(citizen, mission))
            throw new RefusedException("There is no such mission for him.", Refusal.NotOffered);
        var isAtHand = IsAtHand(citizen, mission);
        if (!isAtHand && Vector3.Distance(citizen.Role.Place, mission.main.activatePos) > Reach)
            throw new RefusedException("He isn't at its ring.", Refusal.TooFar);
        // Who begins again is taken back to the ring, also out of a vehicle.
        if (citizen.Vitals.IsDead || citizen.Seat != null && !isAtHand && mission.main.missionProperties.vehicleIDs.Length == 0)
            throw new RefusedException("He must stand there.", Refusal.OnFootOnly);
        if (IsWanted(citizen))
            throw new RefusedException("The police looks for him.", Refusal.NotWhileWanted);
        if (Runs.IsBusy(citizen))
            throw new RefusedException("He plays another one.", Refusal.BusyElsewhere);
        var players = PlayersOf(mission, citizen, isAtHand);
        if (players.Length < mission.main.missionProperties.missionMemberMinAmountLimit)
            throw new RefusedException("It takes more players.", Refusal.TooFewPlayers);
        if (isAtHand && !mission.IsCall)
            foreach (var player in players.Where(player => player.Seat != null
                || Vector3.Distance(player.Role.Place, mission.main.activatePos) > Reach))
                player.Session.Push(SceneCmd.TeleportToPointNtf, player.Scene.Teleport(player, mission.main.activatePos));
        Begin(mission, players, Reached(citizen, mission));
        if (Runs.Of(citizen.Role.Id) == null)
            throw new RefusedException("It can't begin.", Refusal.NotOffered);
    }

    bool IsAtHand(Citizen citizen, MissionFile mission) =>
        atHand.TryGetValue(citizen.Role.Id, out var before) && before.Mission == mission.Number && Universe.Now < before.Until;

    /// Who was called and has failed goes on from the stage that he had reached.
    int Reached(Citizen citizen, MissionFile mission) =>
        mission.IsCall && RecordOf(citizen.Role.Id).Open is { } open && open.Mission == mission.Number ? open.Stage : 1;

    /// He, and whoever of his team is with him, or has just failed with him, and has nothing else to do.
    Citizen[] PlayersOf(MissionFile mission, Citizen citizen, bool isAtHand = false)
    {
        if (!mission.IsForTeams || Server.Features.Get<Teams>().Of(citizen.Role.AccountId) is not { } team)
            return [citizen];
        var friends = citizen.Scene.People.Where(other => other != citizen && team.Find(other.Role.AccountId) != null && !other.Vitals.IsDead
            && (Vector3.Distance(other.Role.Place, citizen.Role.Place) <= PeopleRules.Together || isAtHand && IsAtHand(other, mission))
            && !Runs.IsBusy(other) && !IsWanted(other));
        return [citizen, .. friends.Take(mission.main.missionProperties.teamMemberAmountLimit - 1)];
    }

    internal void Begin(int mission, Citizen citizen, int stage = 1) => Begin(Book.All[mission], PlayersOf(Book.All[mission], citizen), stage);

    /// One that names what the city doesn't have never begins.
    void Begin(MissionFile mission, Citizen[] players, int stage = 1) => Play(Universe.City, mission, [players], stage);

    /// Team by team, also for those who have found each other for a match.
    internal MissionRun? Play(Scene scene, MissionFile mission, IEnumerable<IEnumerable<Citizen>> teams, int stage = 1)
    {
        var run = Runs.Add(scene, mission, ++last, teams, (player, number) => HasDone(player.Role, number));
        foreach (var player in run.Players)
            player.Best = times.Find(player.Role)?.Times.GetValueOrDefault(mission.Number) ?? 0;
        run.Judged += Reckon;
        run.Ended += Pay;
        if (scene == Universe.City)
            run.Advanced += Remember;
        try
        {
            run.Begin(stage);
            return run;
        }
        catch (RefusedException fault)
        {
            Log.Warning($"Mission {mission.Number} can't begin: {fault.Message}");
            Runs.Drop(run);
            return null;
        }
    }

    /// As many percent as the customer's car is still worth. Who has heard the story before gets less for it.
    void Reckon(MissionRun run)
    {
        if (run.Result != RunResult.Won)
            return;
        var reward = run.Mission.reward;
        var share = reward.by != "" && run.Units(reward.by).FirstOrDefault()?.Vitals is { } vitals ? vitals.Health / vitals.Most : 1;
        foreach (var player in run.Players)
        {
            var isStory = IsStory(run.Mission);
            var part = PartOf(player.Role, run.Mission);
            // In a race the second gets half of it, and who hasn't arrived a tenth. What teams have earned on the way is theirs.
            if (player.Rank > 0)
                part = player.Time > 0 || run.Mission.main.missionProperties.missionType != MissionType.Race ? player.Rank : 10;
            player.Money = player.Money / (isStory ? part : 1) + (int)(reward.money * share) / part;
            player.Exp = reward.exp / part;
            // Who hasn't arrived has none.
            if (run.Mission.main.missionProperties.missionType == MissionType.Race && (player.Time > 0 || player.Rank == 0))
                KeepTime(player, run.Mission.Number, player.Time > 0 ? (int)player.Time : (int)(run.Time * 1000));
        }
    }

    static bool IsStory(MissionFile mission) => mission.main.missionProperties.missionType == MissionType.Robbery;

    /// <summary>By which the pay is divided for this player.</summary>
    int PartOf(ulong role, MissionFile mission) => IsStory(mission) && HasDone(role, mission.Number) ? Again : 1;

    void KeepTime(RunPlayer player, int mission, int time)
    {
        var record = times.Find(player.Role) ?? new BestTimes([]);
        record.Times[mission] = player.Best = Math.Min(record.Times.GetValueOrDefault(mission, time), time);
        times.Put(player.Role, record);
    }

    void Pay(MissionRun run)
    {
        foreach (var player in run.Players)
            Server.Database.Things.Together(() =>
            {
                var record = RecordOf(player.Role);
                if (run.Result != RunResult.Failed || !run.Mission.IsCall)
                    record = record with { Open = null, Unpaid = null };
                if (run.Result == RunResult.Won)
                {
                    if (!record.Won.Contains(run.Mission.Number))
                        record.Won.Add(run.Mission.Number);
                    if (player.Citizen is { } citizen)
                        Pay(citizen, run.Mission, player.Money, player.Exp);
                    else
                        record = record with { Unpaid = new(run.Mission.Number, player.Money, player.Exp) };
                }
                // At each door he has been paid for what he brought.
                else if (run.Mission.main.missionProperties.missionType == MissionType.DeliveryPizza && player is { Money: > 0, Citizen: { } courier })
                    Server.Features.Get<Ledger>().Earn(courier, player.Money);
                shelf.Put(player.Role, record);
                return true;
            });
        foreach (var player in run.Players)
        {
            if (run.Result == RunResult.Failed)
                atHand[player.Role] = (run.Mission.Number, Universe.Now + Regret);
            else
                atHand.Remove(player.Role);
            if (player.Citizen is not { } citizen)
                continue;
            Offer(citizen);
            if (run.Result == RunResult.Won)
                Server.Features.Get<Contacts>().Happened(citizen, Config.ConfigEnum.PhoneBookTriggerEvent.CompleteMission, run.Mission.Number);
        }
    }

    void Pay(Citizen citizen, MissionFile? mission, int money, int experience)
    {
        Server.Features.Get<Ledger>().Earn(citizen, money);
        Server.Features.Get<Levels>().Add(citizen, experience);
        if (mission?.reward.things is { Length: > 0 } things)
            Server.Features.Get<Ledger>().Give(citizen, [.. things.Select(static thing => new MailItem { Id = (uint)thing.item, Num = (uint)thing.count })]);
    }

    /// Who plays alone finds his stage again, even when the server has stopped meanwhile.
    void Remember(MissionRun run, int stage)
    {
        if (run.Players is not [{ } player])
            return;
        shelf.Put(player.Role, RecordOf(player.Role) with { Open = new(run.Mission.Number, stage, Now), Unpaid = null });
    }

    /// What he has given up doesn't begin again by itself.
    void Forget(ulong role) => shelf.Put(role, RecordOf(role) with { Open = null, Unpaid = null });

    void Resume(Citizen citizen)
    {
        var record = RecordOf(citizen.Role.Id);
        if (Runs.Of(citizen.Role.Id) != null || record is { Open: null, Unpaid: null })
            return;
        Server.Database.Things.Together(() =>
        {
            if (record.Unpaid is var (won, money, experience))
                Pay(citizen, Book.All.GetValueOrDefault(won), money, experience);
            Forget(citizen.Role.Id);
            return true;
        });
        // What began with a call goes on whenever the player comes back.
        if (record.Open is var (begun, stage, since) && Book.All.TryGetValue(begun, out var mission)
            && (mission.IsCall || Now - since < Patience))
            Begin(mission, [citizen], stage);
    }
}
