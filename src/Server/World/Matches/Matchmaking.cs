using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Finds players for a game. The leader of a team chooses the game, the members say that they are ready, and then the server looks for
/// others. Some games have a hall in which the players wait.
/// </summary>
sealed class Matchmaking : Feature
{
    /// <summary>Frames between two attempts to form matches.</summary>
    const int FramesBetweenLooks = 15;

    /// <summary>
    /// Maximum time in seconds for which a party that looks for a match waits for a missing member. A match that was found also waits that
    /// long for players who are loading or have lost the connection, in all its waits together from the hall to the start.
    /// </summary>
    const double LongestWait = 30;

    /// <summary>Seconds of that limit which are kept for the last wait, since all players have to load the match itself.</summary>
    const double LastWait = 10;

    /// <summary>Seconds after the beginning in which leaving a match counts as a walk-out.</summary>
    const double Early = 60;

    /// <summary>Seconds after which one walk-out is forgotten.</summary>
    const double Forgiveness = 60;

    /// <summary>Number of walk-outs after which an account has to wait, since each match costs the server a scene.</summary>
    const int MostWalkOuts = 3;

    /// <summary>Limits how often each account may leave a match early.</summary>
    readonly Budgets<ulong> walkOuts;

    readonly List<Party> parties = [];
    readonly Dictionary<ulong, Match> matches = [];
    ulong lastMatch;
    int frame;

    public Matchmaking(GameServer server) : base(server)
    {
        walkOuts = new(server.Clock, 1 / Forgiveness, MostWalkOuts * Forgiveness);
        Answer(LogicCmd.SelectPlay, (citizen, request) =>
        {
            if (Server.Tables.Dungeon.ContainsKey(request.PlayId))
                Choose(citizen, request.PlayId);
        });
        // The player has left the page of the game.
        Answer(LogicCmd.CancelPlay, (Citizen citizen, CancelPlayReq _) => Choose(citizen, 0));
        Answer(LogicCmd.TeamMatchReady, SetReady);
        Answer(LogicCmd.StartMatch, Start);
        Answer(LogicCmd.StopMatch, (Citizen citizen, StopMatchReq _) =>
        {
            if (Of(citizen.Role.AccountId) is not { HasBegun: true })
                Withdraw(citizen.Role.AccountId);
            return new NullRes();
        });
        Answer(LogicCmd.PlayerChangeReady, Pack);
        Answer(LogicCmd.PlayReadyFinish, (Citizen citizen, PlayReadyFinishReq _) => Finish(citizen.Role.AccountId));
    }

    Teams Teams => Server.Features.Get<Teams>();

    long Now => Universe.Stamp / 1000;

    /// <summary>Returns the match that an account prepares for or plays; null if there is none.</summary>
    internal Match? Of(ulong account) => matches.Values.FirstOrDefault(match => match.Has(account));

    /// <summary>Tells whether an account looks for a match, or has one.</summary>
    internal bool IsBusy(ulong account) => Of(account) != null || PartyOf(account) != null;

    /// <summary>Returns the party with which an account looks for a match; null if there is none.</summary>
    Party? PartyOf(ulong account) => parties.Find(party => party.Has(account));

    internal Match? Find(ulong number) => matches.GetValueOrDefault(number);

    /// <summary>Releases all players of a match whose scene has ended.</summary>
    internal void End(Match match) => Release(TipReason.None, match.People);

    /// <summary>
    /// Takes players out of the search and out of their match. There is no other way out. Whoever leaves a running match gives up what is
    /// played there, so a loot run is settled first. Those who wait in a hall return to the city.
    /// </summary>
    /// <param name="why">The reason, which the players read. None if they know it.</param>
    internal void Release(TipReason why, params IEnumerable<ulong> accounts)
    {
        foreach (var account in accounts.ToArray())
        {
            if (PartyOf(account) is { } party)
            {
                party.Remove(account);
                if (party.Members.Length == 0)
                    parties.Remove(party);
            }
            if (Of(account) is { } match)
            {
                if (match.BegunAt is { } since)
                    GiveUp(match, account, since);
                match.Remove(account);
                if (!match.People.Any())
                    matches.Remove(match.Number);
            }
            var session = Server.Online.GetValueOrDefault(account);
            Tell(account, session);
            if (session?.Citizen is { } citizen && (citizen.Next ?? citizen.Scene) is Hall)
                Server.Features.Get<Scenes>().Send(account, Universe.City);
            if (why != TipReason.None)
                session?.Push(SceneCmd.Tip, new TipNtf { CfgId = (int)why });
        }
    }

    void GiveUp(Match match, ulong account, double since)
    {
        Server.Features.Get<LootRuns>().GiveUp(account);
        var runs = Server.Features.Get<Runs>();
        if (match.RoleOf(account) is var role && runs.Of(role)?.Scene is MatchScene)
            runs.GiveUp(role);
        if (Universe.Now - since < Early)
            walkOuts.Spend(account, 1);
    }

    /// <summary>
    /// Releases a player who doesn't want to play any more, together with the party that still looks for a match. Clients also ask for this
    /// before a player leaves the game, so that the others don't wait.
    /// </summary>
    internal void Withdraw(ulong account)
    {
        var match = Of(account);
        Release(TipReason.None, PartyOf(account)?.People ?? [account]);
        if (match is { HasBegun: false })
            foreach (var other in match.People)
                Tell(other);
    }

    /// <summary>Always tells the player how things stand, because the search may have ended while the connection was lost.</summary>
    internal override void Enter(Citizen citizen)
    {
        lock (Universe.Door)
        {
            Tell(citizen.Role.AccountId, citizen.Session);
            if (citizen.Scene is Hall && !IsBusy(citizen.Role.AccountId))
                citizen.Next = Universe.City;
        }
    }

    /// <summary>
    /// Players who go elsewhere stop looking for a match. Those who have lost the connection keep their place for a while.
    /// </summary>
    internal override void Leave(Citizen citizen)
    {
        if (!citizen.Session.HasEnded && citizen.Next is not (null or Hall) && PartyOf(citizen.Role.AccountId) is { } party)
            Release(TipReason.None, party.People);
    }

    /// <summary>Creates the hall of a game, for all players who wait for it.</summary>
    internal override Scene? Make(SceneKey key) => parties.Find(party => HallOf(party.Game) == key) is { } party
        && Server.Features.Get<Races>().MissionOf(party.Game) is { } mission
        ? new Hall(Universe, key, party.Game, mission, Universe.City.Terrain) : null;

    static SceneKey HallOf(Dungeon game) => new(game.waitSceneId, (ulong)game.id);

    internal override void Tick()
    {
        if (++frame % FramesBetweenLooks != 0)
            return;
        foreach (var game in parties.Select(static party => party.Game).Distinct().ToArray())
            Gather(game);
        foreach (var party in parties.ToArray())
            if (party.BeginsAt == 0 && Universe.Now - party.Since > party.Game.maxMatchTime)
                Release(TipReason.NobodyFound, party.People);
            else if (IsThere(party))
                party.CompleteAt = Universe.Now;
            else if (Universe.Now - party.CompleteAt > LongestWait)
                Release(TipReason.MatchFailed, party.People);
        foreach (var match in matches.Values.Where(static match => !match.HasBegun).ToArray())
        {
            if (match.WaitLeft > LastWait && !match.People.All(IsThere))
                match.WaitLeft -= (double)FramesBetweenLooks / Universe.FramesPerSecond;
            else if (Now >= match.ReadyUntil || match.People.All(match.Done.Contains))
                Begin(match);
        }
    }

    /// <summary>Asks the team of a leader whether it is ready for a game. The number 0 takes the question back.</summary>
    void Choose(Citizen citizen, int game)
    {
        if (Teams.Of(citizen.Role.AccountId) is not { } team || team.Leader != citizen.Role.AccountId || team.Game == game)
            return;
        team.Choose(game);
        Teams.Changed(team);
    }

    void SetReady(Citizen citizen, TeamReadyReq request)
    {
        var account = citizen.Role.AccountId;
        if (!request.IsReady && PartyOf(account) is { } party)
            Release(TipReason.None, party.People);
        if (Teams.Of(account) is not { } team || team.Leader == account || !Server.Tables.Dungeon.TryGetValue(team.Game, out var game))
            return;
        if (request.IsReady)
        {
            CheckCanJoin(account, game, asking: account);
            team.Ready.Add(account);
        }
        else
            team.Ready.Remove(account);
        Teams.Changed(team);
    }

    NullRes Start(Citizen citizen, StartMatchReq request)
    {
        var account = citizen.Role.AccountId;
        if (!Server.Tables.Dungeon.TryGetValue(request.DungeonCfgId, out var game))
            throw new RefusedException($"There is no game {request.DungeonCfgId}.", Refusal.NotOffered);
        var team = Teams.Of(account);
        if (team != null && team.Leader != account)
            throw new RefusedException("Only the leader of the team can start a match.", Refusal.NotLeader);
        // Members who have left the city don't hold up the others.
        ulong[] members = team == null ? [account]
            : [.. team.Members.Where(static member => !member.IsOffline).Select(static member => member.BaseInfo!.AccountId)];
        if (team != null && Array.Exists(members, member => member != account && !team.Ready.Contains(member)))
            throw new RefusedException("Some members of the team aren't ready.", Refusal.NotReady);
        if (members.Length > game.maxPlayerNumInTeam * game.maxTeamNum)
            throw new RefusedException("The team has too many members for this game.", Refusal.TeamFull);
        foreach (var member in members)
            CheckCanJoin(member, game, asking: account);
        // A member may still look for a match alone, from before the team. Those who wait in the hall of the same game stay there.
        foreach (var earlier in parties.FindAll(party => party.People.Any(members.Contains)))
        {
            parties.Remove(earlier);
            Release(TipReason.None, earlier.Game == game ? earlier.People.Except(members) : earlier.People);
        }
        var people = members.Select(member => Server.Features.Get<People>().Describe(Server.Online[member].Citizen!.Role));
        parties.Add(new Party([.. people], game, request.CanAddOther, Universe.Now));
        foreach (var member in members)
            Tell(member);
        Gather(game);
        return new NullRes();
    }

    /// <summary>Throws if the player can't join, with the reason to show to the one who asks.</summary>
    void CheckCanJoin(ulong account, Dungeon game, ulong asking = 0)
    {
        if (Server.Online.GetValueOrDefault(account)?.Citizen is not { IsLoaded: true } citizen
            || !CanLeave(citizen) || citizen.Vitals.IsDead)
            throw new RefusedException("A player isn't available for the match.", Refusal.NotReady);
        if (Of(account) != null)
            throw new RefusedException("The player is already in a match.", Refusal.NotReady);
        if (Server.Features.Get<Runs>().IsBusy(citizen))
            throw new RefusedException("The player has a mission or a job.", account == asking ? Refusal.BusyElsewhere : Refusal.NotReady);
        if (!walkOuts.Has(account, 1))
            throw new RefusedException("The player has left too many matches early.", Refusal.TooOften);
        if (citizen.State.StatisticsInfo!.RoleLevel < game.needLevel)
            throw new RefusedException("The player's level is too low.", Refusal.LevelTooLow);
        if (!citizen.Goods.CanPay(CostOf(game)))
            throw new RefusedException("The player doesn't have enough money.", Refusal.TooLittleMoney);
    }

    /// <summary>Tells whether a match may fetch a player from the current scene.</summary>
    static bool CanLeave(Citizen citizen) => citizen.Scene is City or Hall or Home;

    internal Cost[] CostOf(Dungeon game) => [.. game.cost.Select(id => Server.Tables.Cost.GetValueOrDefault(id)).OfType<Cost>()];

    /// <summary>Tells whether all players of a party have arrived in the scene to which they were sent.</summary>
    bool IsThere(Party party) => Array.TrueForAll(party.Members, member => IsThere(member.AccountId));

    /// <summary>Tells whether a party is loading the hall, for which the others wait a while.</summary>
    bool IsOnTheWay(Party party) => party.Game.waitSceneId > 0 && Now < party.BeginsAt + LongestWait - LastWait
        && Array.TrueForAll(party.Members, member => Server.Online.GetValueOrDefault(member.AccountId) is { HasEnded: false });

    bool IsThere(ulong account) => Server.Online.GetValueOrDefault(account)?.Citizen is { IsLoaded: true, Next: null };

    /// <summary>Tries to form matches from all parties that are there. Those that have waited longest come first.</summary>
    void Gather(Dungeon game)
    {
        var waiting = parties.FindAll(party => party.Game == game && (IsThere(party) || IsOnTheWay(party)));
        while (waiting.Count > 0)
            waiting = Gather(game, waiting);
    }

    /// <summary>
    /// Tries to form one match. Once there are enough players, it waits a few seconds for more. Returns the parties for which it has no
    /// room.
    /// </summary>
    List<Party> Gather(Dungeon game, List<Party> waiting)
    {
        var lineup = new Lineup(game);
        var gathered = waiting.FindAll(lineup.TryAdd);
        var others = waiting.FindAll(party => !gathered.Contains(party));
        if (!lineup.IsEnough)
        {
            SetBeginning(gathered, 0);
            return others;
        }
        var begins = gathered.Min(static party => party.BeginsAt == 0 ? long.MaxValue : party.BeginsAt);
        if (!gathered.TrueForAll(IsThere) || !lineup.IsFull && begins > Now)
        {
            SetBeginning(gathered, begins == long.MaxValue ? Now + game.startWaitTime : begins);
            return others;
        }
        // If somebody can't join any more, the next look forms the match without that player.
        ulong[] missing = [.. gathered.SelectMany(static party => party.People).Where(account => !CanJoin(account, game))];
        Release(TipReason.MatchFailed, missing);
        if (missing.Length == 0)
        {
            parties.RemoveAll(gathered.Contains);
            Found(game, lineup.Camps, LongestWait - Math.Max(Now - begins, 0));
        }
        return others;
    }

    void SetBeginning(List<Party> gathered, long at)
    {
        foreach (var party in gathered.Where(party => party.BeginsAt != at))
        {
            party.BeginsAt = at;
            var hall = at > 0 && party.Game.waitSceneId > 0 ? Universe.Open(HallOf(party.Game)) : null;
            foreach (var member in party.Members)
            {
                Tell(member.AccountId);
                if (hall != null)
                    Server.Features.Get<Scenes>().Send(member.AccountId, hall);
            }
        }
    }

    bool CanJoin(ulong account, Dungeon game)
    {
        try
        {
            CheckCanJoin(account, game);
            return true;
        }
        catch (RefusedException)
        {
            return false;
        }
    }

    void Found(Dungeon game, List<UserBaseProto[]> camps, double waitLeft)
    {
        var match = matches[++lastMatch] = new Match(lastMatch, game, camps, Now + game.readyWaitTime) { WaitLeft = waitLeft };
        foreach (var account in match.People)
        {
            match.Luggage[account] = Server.Features.Get<LootRuns>().Suggest(Server.Online[account].Citizen!);
            Tell(account);
        }
    }

    void Pack(Citizen citizen, PlayerChangeReadyReq request)
    {
        if (Of(citizen.Role.AccountId) is not { HasBegun: false } match || request.ReadyInfo == null
            || match.Done.Contains(citizen.Role.AccountId))
            return;
        match.Luggage[citizen.Role.AccountId] = Server.Features.Get<LootRuns>().Check(citizen, request.ReadyInfo);
        Tell(citizen.Role.AccountId);
    }

    void Finish(ulong account)
    {
        if (Of(account) is not { HasBegun: false } match || !match.Done.Add(account))
            return;
        foreach (var other in match.People)
            Tell(other);
    }

    /// <summary>
    /// Starts the match. Players who have left, died or can't pay stay behind; the others pay and are sent into its scene.
    /// </summary>
    void Begin(Match match)
    {
        foreach (var account in match.People.ToArray())
        {
            var citizen = Server.Online.GetValueOrDefault(account)?.Citizen;
            if (citizen is not { Vitals.IsDead: false } || !CanLeave(citizen))
                Release(TipReason.MatchFailed, account);
            else if (!TryPay(citizen, CostFor(match, account)))
                Release(TipReason.TooPoor, account);
        }
        match.Camps.RemoveAll(static camp => camp.Length == 0);
        if (match.Camps.Count == 0)
            return;
        if (Universe.Open(new SceneKey(match.Game.targetSceneId, match.Number)) is not { } scene)
        {
            foreach (var account in match.People)
                Server.Features.Get<Ledger>().Change(Server.Online[account].Citizen!, goods => goods.Refund(CostFor(match, account)));
            Release(TipReason.MatchFailed, match.People);
            return;
        }
        match.BegunAt = Universe.Now;
        foreach (var account in match.People)
        {
            Tell(account);
            Server.Features.Get<Scenes>().Send(account, scene);
        }
        // The leader's choice of a game and the members' answers were for this match only.
        foreach (var team in match.People.Select(Teams.Of).OfType<Team>().Distinct())
        {
            team.Choose(0);
            Teams.Changed(team);
        }
    }

    /// <summary>Returns the costs of the game and of the rented vehicle.</summary>
    Cost[] CostFor(Match match, ulong account) =>
        match.Rides.GetValueOrDefault(account)?.Rent is { } rent ? [.. CostOf(match.Game), rent] : CostOf(match.Game);

    bool TryPay(Citizen citizen, Cost[] costs)
    {
        if (!citizen.Goods.CanPay(costs))
            return false;
        Server.Features.Get<Ledger>().Change(citizen, goods => goods.Pay(costs));
        return true;
    }

    void Tell(ulong account) => Tell(account, Server.Online.GetValueOrDefault(account));

    /// <summary>Sends the player everything about the current search or match. The client replaces what it knew before.</summary>
    void Tell(ulong account, Session? session) =>
        session?.Push(LogicCmd.UpdateUserLogicData, new UserLogicData { LogicServer = 1, MatchInfo = Describe(account) });

    UserMatchData Describe(ulong account) => PartyOf(account) is { } party
        ? party.Describe(parties.Where(other => other.Game == party.Game).SelectMany(static other => other.Members))
        : Of(account)?.Describe(account) ?? new UserMatchData { State = new MatchStateInfoProto() };
}
