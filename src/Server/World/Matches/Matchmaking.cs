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

    /// <summary>Seconds that players have to load the hall, or to return after a lost connection.</summary>
    const double LongestLoading = 30;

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
        Answer(LogicCmd.SelectPlay, Choose);
        // The client has closed its menu, which changes nothing on the server.
        Answer(LogicCmd.CancelPlay, static (Citizen _, CancelPlayReq _) => { });
        Answer(LogicCmd.TeamMatchReady, SetReady);
        Answer(LogicCmd.StartMatch, Start);
        Answer(LogicCmd.StopMatch, (Citizen citizen, StopMatchReq _) =>
        {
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
    internal bool IsBusy(ulong account) => Of(account) != null || parties.Exists(party => party.Has(account));

    internal Match? Find(ulong number) => matches.GetValueOrDefault(number);

    /// <summary>Removes a match whose scene has ended or couldn't be created.</summary>
    internal void End(Match match)
    {
        matches.Remove(match.Number);
        foreach (var account in match.People)
            Tell(account);
    }

    /// <summary>Takes an account out of the match that it plays, if there is one. Its loot run is settled first.</summary>
    internal void Release(ulong account)
    {
        if (Of(account) is not { BegunAt: { } since } match)
            return;
        Server.Features.Get<LootRuns>().GiveUp(account);
        var runs = Server.Features.Get<Runs>();
        foreach (var member in match.Camps.SelectMany(static camp => camp))
            if (member.AccountId == account && runs.Of(member.RoleId)?.Scene is MatchScene)
                runs.GiveUp(member.RoleId);
        if (Universe.Now - since < Early)
            walkOuts.Spend(account, 1);
        Release(match, account);
    }

    void Release(Match match, ulong account)
    {
        for (var i = 0; i < match.Camps.Count; i++)
            match.Camps[i] = [.. match.Camps[i].Where(one => one.AccountId != account)];
        Tell(account);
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
        if (!citizen.Session.HasEnded && citizen.Next is not (null or Hall))
            Stop(citizen.Role.AccountId);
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
                Stop(party, TipReason.NobodyFound);
            else if (IsThere(party))
                party.CompleteAt = Universe.Now;
            else if (Universe.Now - party.CompleteAt > LongestLoading)
                Stop(party, TipReason.MatchFailed);
        foreach (var match in matches.Values.Where(static match => !match.HasBegun).ToArray())
        {
            if (match.People.All(IsThere))
                match.CompleteAt = Universe.Now;
            else if (Universe.Now - match.CompleteAt <= LongestLoading)
                continue;
            if (Now >= match.ReadyUntil || match.People.All(match.Done.Contains))
                Begin(match);
        }
    }

    void Choose(Citizen citizen, SelectPlayReq request)
    {
        if (Teams.Of(citizen.Role.AccountId) is not { } team || team.Leader != citizen.Role.AccountId
            || !Server.Tables.Dungeon.ContainsKey(request.PlayId))
            return;
        if (team.Game != request.PlayId)
            team.Ready.Clear();
        team.Game = request.PlayId;
        Teams.Changed(team);
    }

    void SetReady(Citizen citizen, TeamReadyReq request)
    {
        var account = citizen.Role.AccountId;
        if (!request.IsReady)
            Stop(account);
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
        // A member may still look for a match alone, from before the team, and wait in the hall of the same game.
        foreach (var member in members)
            if (parties.Find(party => party.Has(member)) is { } earlier)
                Stop(earlier, staying: earlier.Game == game ? members : []);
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

    /// <summary>
    /// Ends the player's search, or takes the player out of a match that is being prepared, so that the others don't wait. Clients also
    /// send this before a player leaves the game.
    /// </summary>
    internal void Withdraw(ulong account)
    {
        Stop(account);
        if (Of(account) is not { HasBegun: false } match)
            return;
        Release(match, account);
        TakeHome(account);
        foreach (var other in match.People)
            Tell(other);
    }

    /// <summary>Ends the search of a player's party, if there is one.</summary>
    void Stop(ulong account)
    {
        if (parties.Find(party => party.Has(account)) is { } party)
            Stop(party);
    }

    /// <summary>Ends the search of a party. Its members leave the hall, except for those who stay.</summary>
    void Stop(Party party, TipReason why = TipReason.None, params ulong[] staying)
    {
        parties.Remove(party);
        foreach (var member in party.Members)
            Dismiss(member.AccountId, why, staying.Contains(member.AccountId));
    }

    /// <summary>Takes one player out of the search. The others of the party go on.</summary>
    void LeaveOut(Party party, ulong account)
    {
        party.Members = Array.FindAll(party.Members, member => member.AccountId != account);
        if (party.Members.Length == 0)
            parties.Remove(party);
        Dismiss(account, TipReason.MatchFailed);
    }

    /// <summary>Tells a player that the search has ended, and why.</summary>
    void Dismiss(ulong account, TipReason why, bool stays = false)
    {
        Tell(account);
        if (!stays)
            TakeHome(account);
        if (why != TipReason.None)
            Server.Online.GetValueOrDefault(account)?.Push(SceneCmd.Tip, new TipNtf { CfgId = (int)why });
    }

    /// <summary>Tells whether all players of a party have arrived in the scene to which they were sent.</summary>
    bool IsThere(Party party) => Array.TrueForAll(party.Members, member => IsThere(member.AccountId));

    /// <summary>Tells whether a party is loading the hall, for which the others wait a while.</summary>
    bool IsOnTheWay(Party party) => party.Game.waitSceneId > 0 && Now < party.BeginsAt + LongestLoading
        && Array.TrueForAll(party.Members, member => Server.Online.GetValueOrDefault(member.AccountId) is { HasEnded: false });

    bool IsThere(ulong account) => Server.Online.GetValueOrDefault(account)?.Citizen is { IsLoaded: true, Next: null };

    /// <summary>Sends a player who is in the hall, or on the way there, back into the city.</summary>
    void TakeHome(ulong account)
    {
        if (Server.Online.GetValueOrDefault(account)?.Citizen is { } citizen && (citizen.Next ?? citizen.Scene) is Hall)
            Server.Features.Get<Scenes>().Send(account, Universe.City);
    }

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
        var camps = new List<(List<UserBaseProto> People, bool TakesOthers)>();
        var gathered = waiting.FindAll(TryPlace);
        var others = waiting.FindAll(party => !gathered.Contains(party));
        var isEnough = camps.Count >= game.minTeamNum && camps.TrueForAll(camp => camp.People.Count >= game.minPlayerNumInTeam);
        if (!isEnough)
        {
            SetBeginning(gathered, 0);
            return others;
        }
        var isFull = camps.TrueForAll(camp => camp.People.Count == game.maxPlayerNumInTeam || !camp.TakesOthers)
            && (camps.Count == game.maxTeamNum || gathered.TrueForAll(static party => !party.TakesOthers));
        var begins = gathered.Min(static party => party.BeginsAt == 0 ? long.MaxValue : party.BeginsAt);
        if (!gathered.TrueForAll(IsThere) || !isFull && begins > Now)
        {
            SetBeginning(gathered, begins == long.MaxValue ? Now + game.startWaitTime : begins);
            return others;
        }
        // If somebody can't join any more, the next look forms the match without that player.
        var isComplete = true;
        foreach (var party in gathered)
            foreach (var member in party.Members)
                if (!CanJoin(member.AccountId, game))
                {
                    LeaveOut(party, member.AccountId);
                    isComplete = false;
                }
        if (isComplete)
        {
            parties.RemoveAll(gathered.Contains);
            Found(game, [.. camps.Select(static camp => camp.People.ToArray())]);
        }
        return others;

        bool TryPlace(Party party)
        {
            // In games without teams, the members of a party play against each other.
            if (game.maxPlayerNumInTeam == 1)
            {
                if (camps.Count + party.Members.Length > game.maxTeamNum)
                    return false;
                camps.AddRange(party.Members.Select(member => (new List<UserBaseProto> { member }, party.TakesOthers)));
                return true;
            }
            // A party joins the smallest team that takes strangers if that team still needs players, or if the match has all of its teams.
            // Otherwise, the party forms a new team.
            if (party.TakesOthers
                && camps.Where(camp => camp.TakesOthers && camp.People.Count + party.Members.Length <= game.maxPlayerNumInTeam)
                    .OrderBy(static camp => camp.People.Count).FirstOrDefault().People is { } friends
                && (camps.Count == game.maxTeamNum || friends.Count < game.minPlayerNumInTeam))
            {
                friends.AddRange(party.Members);
                return true;
            }
            if (camps.Count == game.maxTeamNum)
                return false;
            camps.Add(([.. party.Members], party.TakesOthers));
            return true;
        }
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

    void Found(Dungeon game, List<UserBaseProto[]> camps)
    {
        var match = matches[++lastMatch] = new Match(lastMatch, game, camps, Now + game.readyWaitTime) { CompleteAt = Universe.Now };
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
        match.BegunAt = Universe.Now;
        foreach (var account in match.People.ToArray())
        {
            var citizen = Server.Online.GetValueOrDefault(account)?.Citizen;
            var canCome = citizen is { Vitals.IsDead: false } && CanLeave(citizen);
            if (canCome && TryPay(citizen!, CostFor(match, account)))
                continue;
            citizen?.Session.Push(SceneCmd.Tip, new TipNtf { CfgId = (int)(canCome ? TipReason.TooPoor : TipReason.MatchFailed) });
            Release(match, account);
            TakeHome(account);
        }
        match.Camps.RemoveAll(static camp => camp.Length == 0);
        var scene = match.Camps.Count == 0 ? null : Universe.Open(new SceneKey(match.Game.targetSceneId, match.Number));
        if (scene == null)
        {
            foreach (var account in match.People)
            {
                var citizen = Server.Online[account].Citizen!;
                Server.Features.Get<Ledger>().Change(citizen, goods => goods.Refund(CostFor(match, account)));
                Server.Online[account].Push(SceneCmd.Tip, new TipNtf { CfgId = (int)TipReason.MatchFailed });
                TakeHome(account);
            }
            End(match);
            return;
        }
        foreach (var account in match.People)
        {
            Tell(account);
            Server.Features.Get<Scenes>().Send(account, scene);
        }
        // The leader's choice of a game and the members' answers were for this match only.
        foreach (var team in match.People.Select(Teams.Of).OfType<Team>().Distinct())
        {
            team.Game = 0;
            team.Ready.Clear();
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

    UserMatchData Describe(ulong account)
    {
        var told = new UserMatchData { State = new MatchStateInfoProto() };
        if (parties.Find(party => party.Has(account)) is { } party)
        {
            told.DungeonId = party.Game.id;
            told.State.State = party.BeginsAt > 0 ? MatchStateProto.Waiting : MatchStateProto.Matching;
            told.State.EndStamp = party.BeginsAt;
            told.CampInfo.Add(Describe(1, parties.Where(other => other.Game == party.Game).SelectMany(static other => other.Members)));
        }
        else if (Of(account) is { } match)
        {
            told.DungeonId = match.Game.id;
            told.State.State = match.HasBegun ? MatchStateProto.Finish : MatchStateProto.Ready;
            told.State.EndStamp = match.ReadyUntil;
            foreach (var done in match.Done)
                told.State.ReadySet.Add(done);
            for (var i = 0; i < match.Camps.Count; i++)
                told.CampInfo.Add(Describe(i + 1, match.Camps[i]));
            told.ReadyInfo = match.Luggage.GetValueOrDefault(account);
        }
        return told;
    }

    static MatchCampProto Describe(int number, IEnumerable<UserBaseProto> members)
    {
        var camp = new MatchCampProto { CampId = number };
        foreach (var member in members)
            camp.PlayerList.Add(member);
        return camp;
    }
}
