using Veyra.Protocol;
using Veyra.Server.Accounts;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>Runs the missions of the city: decides who can begin which one, and pays the players.</summary>
sealed class Missions : Feature
{
    /// <summary>Maximum distance in metres from a mission's ring to begin the mission.</summary>
    const float Reach = 5;

    /// <summary>Seconds without a mission or job after which a player is called.</summary>
    const double Leisure = 120;

    /// <summary>Seconds in which a player who returns can continue a mission that began at a ring.</summary>
    const double Patience = 300;

    /// <summary>Seconds in which a mission that has just failed, or is offered by phone, can begin wherever the player is.</summary>
    const double Regret = 60;

    /// <summary>
    /// Offset for storing mission calls in the list of gifts, so that each player gets a call only once. A call's number there is this
    /// value minus the number of its mission.
    /// </summary>
    const int CallsAsGifts = -100000;

    /// <summary>Frames between two checks of which missions can be offered to whom.</summary>
    const int Interval = 30;

    /// <summary>Number by which the money and experience of a story mission are divided when it is played again.</summary>
    const int Again = 5;

    readonly Shelf<MissionRecord> shelf;

    readonly Shelf<BestTimes> times;

    /// <summary>
    /// For each player in the city, the last time at which the player arrived or was busy with a mission, wanted or dead. In seconds on the
    /// server's clock.
    /// </summary>
    readonly Dictionary<Citizen, double> free = [];

    /// <summary>
    /// Missions that can begin wherever the player is, by role, and until when: one that has just failed, perhaps after a check point, or
    /// is offered by phone.
    /// </summary>
    readonly Dictionary<ulong, (int Mission, double Until, CheckPointReached? From)> atHand = [];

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
            else
                GiveUp(citizen.Role.Id);
        });
    }

    MissionBook Book => Server.Tables.Missions;

    Runs Runs => Server.Features.Get<Runs>();

    long Now => Universe.Stamp / 1000;

    /// <summary>Stores the current stage again when the player leaves, so that the time for a return begins now.</summary>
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
        // Players who are at home or in a match have the whole time when they are back in the city.
        if (atHand.Count > 0)
            foreach (var citizen in Universe.Citizens)
                if (citizen.Scene != Universe.City && atHand.TryGetValue(citizen.Role.Id, out var waiting))
                    atHand[citizen.Role.Id] = waiting with { Until = Universe.Now + Regret };
        foreach (var (role, offer) in atHand)
            if (Universe.Now >= offer.Until)
                atHand.Remove(role);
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

    /// <summary>Sends the client all missions with a ring, for its map.</summary>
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
            Pay = mission.Pay / PartOf(citizen.Role.Id, mission), IsCalling = isCalling,
        });

    /// <summary>
    /// Lets somebody call the player to offer a mission. Each player is called once: afterwards the mission is available at its ring and in
    /// the phone.
    /// </summary>
    void Call(Citizen citizen, MissionFile mission) => Server.Features.Get<Gifts>().Give(citizen, CallsAsGifts - mission.Number, () =>
    {
        atHand[citizen.Role.Id] = (mission.Number, Universe.Now + Regret, null);
        Offer(citizen, mission, isCalling: true);
        return true;
    });

    void Accept(Citizen citizen, AcceptMissionReq request)
    {
        if (citizen.Scene != Universe.City)
            throw new RefusedException("Missions begin in the city.", Refusal.CityOnly);
        if (!Book.All.TryGetValue(request.MainMissionId, out var mission) || !mission.HasRing || !IsOpen(citizen, mission))
            throw new RefusedException("This mission isn't open to the player.", Refusal.NotOffered);
        var isAtHand = IsAtHand(citizen, mission);
        if (!isAtHand && Vector3.Distance(citizen.Role.Place, mission.main.activatePos) > Reach)
            throw new RefusedException("The player isn't at the start of the mission.", Refusal.TooFar);
        // A player who tries again is taken back to the ring, and may therefore be in a vehicle.
        if (citizen.Vitals.IsDead || citizen.Seat is { } seat && !isAtHand && !mission.Allows(seat.Vehicle))
            throw new RefusedException("The player must be alive and on foot.", Refusal.OnFootOnly);
        if (IsWanted(citizen))
            throw new RefusedException("The player is wanted by the police.", Refusal.NotWhileWanted);
        Runs.CheckCanBegin(citizen);
        var players = PlayersOf(mission, citizen, isAtHand);
        if (players.Length < mission.main.missionProperties.missionMemberMinAmountLimit)
            throw new RefusedException("The mission needs more players.", Refusal.TooFewPlayers);
        var from = isAtHand ? atHand[citizen.Role.Id].From : null;
        if (isAtHand && (!mission.IsCall || from != null))
            foreach (var player in players)
                if ((from?.PlaceOf(player.Role.Id) ?? mission.main.activatePos) is var place
                    && (player.Seat != null || Vector3.Distance(player.Role.Place, place) > Reach))
                    player.Session.Push(SceneCmd.TeleportToPointNtf,
                        player.Scene.Teleport(player, player.Scene.FindRoomAt(place, default)));
        Begin(mission, players, from == null ? Reached(citizen, mission) : 1, from);
        if (Runs.Of(citizen.Role.Id) == null)
            throw new RefusedException("The mission can't begin.", Refusal.NotOffered);
    }

    bool IsAtHand(Citizen citizen, MissionFile mission) =>
        atHand.TryGetValue(citizen.Role.Id, out var before) && before.Mission == mission.Number && Universe.Now < before.Until;

    /// <summary>
    /// Returns the stage with which the mission begins: for one that is offered by phone, the stage that the player had reached.
    /// </summary>
    int Reached(Citizen citizen, MissionFile mission) =>
        mission.IsCall && RecordOf(citizen.Role.Id).Open is { } open && open.Mission == mission.Number ? open.Stage : 1;

    /// <summary>
    /// Returns the player and those members of the team who can take part: they are near, or have just failed the same mission, and are
    /// free.
    /// </summary>
    Citizen[] PlayersOf(MissionFile mission, Citizen citizen, bool isAtHand = false)
    {
        if (!mission.IsForTeams || Server.Features.Get<Teams>().Of(citizen.Role.AccountId) is not { } team)
            return [citizen];
        var friends = citizen.Scene.People.Where(other => other != citizen && team.Find(other.Role.AccountId) != null
            && !other.Vitals.IsDead
            && (Vector3.Distance(other.Role.Place, citizen.Role.Place) <= PeopleRules.Together || isAtHand && IsAtHand(other, mission))
            && !Runs.IsBusy(other) && !Server.Features.Get<Matchmaking>().IsBusy(other.Role.AccountId) && !IsWanted(other));
        return [citizen, .. friends.Take(mission.MostPlayers - 1)];
    }

    internal void Begin(int mission, Citizen citizen, int stage = 1) =>
        Begin(Book.All[mission], PlayersOf(Book.All[mission], citizen), stage);

    /// <summary>Starts a mission in the city. Nothing happens if the mission needs something that the city doesn't have.</summary>
    void Begin(MissionFile mission, Citizen[] players, int stage = 1, CheckPointReached? from = null) => Play(Universe.City, mission,
        [.. players.Select(static citizen => new RunPlayer(citizen.Role.Id, citizen.Role.Name, 0) { Citizen = citizen })], stage, from);

    /// <summary>Starts a mission, in the city or in a match, with its players sorted by team. Returns null if it can't begin.</summary>
    internal MissionRun? Play(Scene scene, MissionFile mission, IReadOnlyList<RunPlayer> players, int stage = 1,
        CheckPointReached? from = null)
    {
        var run = Runs.Add(scene, mission, ++last, players, (player, number) => HasDone(player.Role, number));
        foreach (var player in run.Players)
            player.Best = times.Find(player.Role)?.Times.GetValueOrDefault(mission.Number) ?? 0;
        run.Judged += Reckon;
        run.Ended += Pay;
        if (scene == Universe.City)
            run.Advanced += Remember;
        try
        {
            run.Begin(stage, from);
            return run;
        }
        catch (RefusedException fault)
        {
            Log.Warning($"Mission {mission.Number} can't begin: {fault.Message}");
            Runs.Drop(run);
            return null;
        }
    }

    /// <summary>
    /// Sets the reward of each player. Money is reduced by the damage of the unit that the mission names, such as the customer's car, and
    /// if the player has won the story before.
    /// </summary>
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
            // In a race the second player gets half of the reward, and one who hasn't arrived a tenth. Teams in a delivery match keep the
            // money that they have earned on the way.
            if (player.Rank > 0)
                part = player.Time > 0 || run.Mission.main.missionProperties.missionType != MissionType.Race ? player.Rank : 10;
            player.Money = player.Money / (isStory ? part : 1) + (int)(reward.money * share) / part;
            player.Exp = reward.exp / part;
            if (run.Mission.main.missionProperties.missionType == MissionType.Race && run.TimeOf(player) is > 0 and var time)
                KeepTime(player, run.Mission.Number, time);
        }
    }

    static bool IsStory(MissionFile mission) => mission.main.missionProperties.missionType == MissionType.Robbery;

    /// <summary>Returns the number by which the reward is divided for this player.</summary>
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
            Server.Database.SavedThings.Together(() =>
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
                // A courier who fails keeps the pay for the doors that were reached.
                else if (run.Mission.main.missionProperties.missionType == MissionType.DeliveryPizza
                    && player is { Money: > 0, Citizen: { } courier })
                {
                    Server.Features.Get<Ledger>().Earn(courier, player.Money);
                    run.CheckPoint?.ForgetMoney(player.Role);
                }
                shelf.Put(player.Role, record);
                return true;
            });
        foreach (var player in run.Players)
        {
            if (run.Result == RunResult.Failed)
                atHand[player.Role] = (run.Mission.Number, Universe.Now + Regret, run.CheckPoint);
            else
                atHand.Remove(player.Role);
            if (player.Citizen is not { } citizen)
                continue;
            Offer(citizen);
            if (run.Result == RunResult.Won)
                Server.Features.Get<Contacts>()
                    .Happened(citizen, Config.ConfigEnum.PhoneBookTriggerEvent.CompleteMission, run.Mission.Number);
        }
    }

    void Pay(Citizen citizen, MissionFile? mission, int money, int experience)
    {
        Server.Features.Get<Ledger>().Earn(citizen, money);
        Server.Features.Get<Levels>().Add(citizen, experience);
        var things = (mission?.reward.things ?? []).SelectMany(static thing => Enumerable.Repeat(thing.item, thing.count));
        if (mission is { main.rewardGroupId: > 0 and var group })
            things = things.Concat(Server.Features.Get<Things>().Draw(group, 1));
        var gift = things.GroupBy(static item => (uint)item).ToDictionary(static kind => kind.Key, static kind => (uint)kind.Count());
        // What doesn't fit into the bag comes by letter.
        if (!Server.Features.Get<Ledger>().Give(citizen, gift.Select(static kind => new MailItem { Id = kind.Key, Num = kind.Value })))
            Server.Features.Get<Letters>().SendLater(citizen.Role.Id,
                new OwnersLetter { Title = "#Letter_Reward", Text = "#Letter_Reward_Text", Gift = gift, Days = 365 });
    }

    /// <summary>Stores the stage of a single player, who can then continue even after a restart of the server.</summary>
    void Remember(MissionRun run, int stage)
    {
        if (run.Players is not [{ } player])
            return;
        shelf.Put(player.Role, RecordOf(player.Role) with { Open = new(run.Mission.Number, stage, Now), Unpaid = null });
    }

    /// <summary>Ends the mission or job of a player, who won't be led back to it.</summary>
    internal void GiveUp(ulong role)
    {
        if (Runs.GiveUp(role))
            Forget(role);
    }

    /// <summary>Forgets the open mission, so that it doesn't continue by itself.</summary>
    void Forget(ulong role) => shelf.Put(role, RecordOf(role) with { Open = null, Unpaid = null });

    void Resume(Citizen citizen)
    {
        var record = RecordOf(citizen.Role.Id);
        if (Runs.Of(citizen.Role.Id) != null || record is { Open: null, Unpaid: null })
            return;
        Server.Database.SavedThings.Together(() =>
        {
            if (record.Unpaid is var (won, money, experience))
                Pay(citizen, Book.All.GetValueOrDefault(won), money, experience);
            Forget(citizen.Role.Id);
            return true;
        });
        // A mission that was offered by phone continues whenever the player returns.
        if (record.Open is var (begun, stage, since) && Book.All.TryGetValue(begun, out var mission)
            && (mission.IsCall || Now - since < Patience))
            Begin(mission, [citizen], stage);
    }
}
