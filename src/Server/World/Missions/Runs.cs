using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>Runs all missions being played, in the city and in matches. Each player plays at most one.</summary>
sealed class Runs : Feature
{
    /// <summary>Frames between two updates of a mission.</summary>
    const int Interval = 3;

    /// <summary>Seconds for which a player who has lost the connection can return.</summary>
    const double Patience = 300;

    /// <summary>Seconds for which the people of a mission stay after a victory.</summary>
    const double Farewell = 90;

    /// <summary>Distance in metres from the players at which the people of a finished mission disappear earlier.</summary>
    const double Away = 45;

    readonly List<MissionRun> all = [];
    readonly Dictionary<ulong, (MissionRun Run, RunPlayer Player)> byRole = [];

    /// <summary>People of finished missions, who stay until the end of their conversation with a player.</summary>
    readonly List<(Npc Who, double Until)> staying = [];

    int frame;

    public Runs(GameServer server) : base(server)
    {
        Answer(SceneCmd.MissionDisplayFinish, (citizen, request) => Finish(citizen, request.MissionUnique, null));
        Answer(SceneCmd.FinishDisplayCutscene, (citizen, request) => Finish(citizen, request.MissionUnique, request.CfgId));
    }

    internal IReadOnlyList<MissionRun> All => all;

    /// <summary>Returns the mission that a role plays, or null.</summary>
    internal MissionRun? Of(ulong role) => byRole.TryGetValue(role, out var known) ? known.Run : null;

    /// <summary>
    /// Tells whether a player has a mission or job. A mission that is over doesn't count, although it is only removed with its next update:
    /// the player may already try again.
    /// </summary>
    internal bool IsBusy(Citizen citizen) => Of(citizen.Role.Id) is { Result: null } || WorldQuests.IsBusy(citizen);

    /// <summary>Throws if the player has a mission or job that must be finished first.</summary>
    internal void CheckIsFree(Citizen citizen)
    {
        if (IsBusy(citizen))
            throw new RefusedException("The player already has a mission or a job.", Refusal.BusyElsewhere);
    }

    /// <summary>Throws if the player can't begin a mission or job, because of another one or a match.</summary>
    internal void CheckCanBegin(Citizen citizen)
    {
        CheckIsFree(citizen);
        if (Server.Features.Get<Matchmaking>().IsBusy(citizen.Role.AccountId))
            throw new RefusedException("The player is looking for a match.", Refusal.LooksForMatch);
    }

    /// <summary>
    /// Adds a mission, with its players sorted by team. Those who are still loading the scene, or have lost the connection, can join later.
    /// The caller subscribes to the events of the mission and then calls its Begin.
    /// </summary>
    internal MissionRun Add(Scene scene, MissionFile mission, uint unique, IReadOnlyList<RunPlayer> players,
        Func<RunPlayer, int, bool>? hasDone = null)
    {
        var run = new MissionRun(Server, scene, mission, unique, players) { HasDone = hasDone ?? (static (_, _) => false) };
        foreach (var player in players)
        {
            player.Died += run.CountDeath;
            if (player.Citizen is { } citizen)
                citizen.Vitals.Died += player.Die;
            else
                player.LostAt = Universe.Now;
            byRole[player.Role] = (run, player);
        }
        all.Add(run);
        return run;
    }

    /// <summary>Removes a mission that couldn't begin.</summary>
    internal void Drop(MissionRun run)
    {
        all.Remove(run);
        foreach (var player in run.Players)
            Forget(player);
        run.TakeDown();
    }

    /// <summary>Tells the player's mission of a deed. Returns false if the unit doesn't belong to one.</summary>
    internal bool Hear(DeedKind kind, Citizen by, SceneEntity what)
    {
        if (Of(by.Role.Id) is not { } run || !run.HasPutUp(what))
            return false;
        run.Hear(kind, by.Entity, what);
        return true;
    }

    /// <summary>
    /// Removes a player from the mission, because the player wants it or must leave the match. Returns false if there is none.
    /// </summary>
    internal bool GiveUp(ulong role)
    {
        if (!byRole.TryGetValue(role, out var known))
            return false;
        Remove(known.Run, known.Player, "gave up");
        return true;
    }

    /// <summary>
    /// Passes on the exact position of a driver, which races need. The client reports it, and it is ignored if it is far from the vehicle.
    /// </summary>
    internal void Drive(Citizen citizen, long time, Vector3 place)
    {
        const float slack = 10;
        if (citizen.Seat is { } seat && byRole.TryGetValue(citizen.Role.Id, out var known)
            && Vector3.Distance(place, seat.Vehicle.Place) < slack)
            known.Run.Drive(known.Player, time, place);
    }

    internal void Arrest(Citizen citizen) => Of(citizen.Role.Id)?.Fail("#Mission_Arrested");

    /// <summary>Players who lose their connection stay in the mission, those who go into another scene don't.</summary>
    internal override void Leave(Citizen citizen)
    {
        if (!byRole.TryGetValue(citizen.Role.Id, out var known) || known.Player.Citizen != citizen)
            return;
        citizen.Vitals.Died -= known.Player.Die;
        (known.Player.Citizen, known.Player.LostAt) = (null, Universe.Now);
        if (!citizen.Session.HasEnded && citizen.Next != null)
            Remove(known.Run, known.Player, $"went to scene {citizen.Next.Number}");
    }

    internal void Stay(Npc who) => staying.Add((who, Universe.Now + Farewell));

    /// <summary>Removes the people of earlier missions of these roles, since the next mission may need the same ones.</summary>
    internal void SendHome(IReadOnlySet<ulong> roles) => SendHome(one => one.Who.OnlyFor?.Overlaps(roles) == true);

    void SendHome(Predicate<(Npc Who, double Until)> isDone)
    {
        foreach (var (who, _) in staying.FindAll(isDone))
            Server.Features.Get<Neighbours>().Remove(who);
        staying.RemoveAll(isDone);
    }

    internal override void Tick()
    {
        frame++;
        if (staying.Count > 0 && frame % 30 == 0)
            SendHome(one => Universe.Now > one.Until || one.Who.Scene?.People.Any(person => one.Who.OnlyFor!.Contains(person.Role.Id)
                && Vector3.Distance(person.Role.Place, one.Who.Place) < Away) != true);
        for (var i = all.Count - 1; i >= 0; i--)
            if ((all[i].Unique + frame) % Interval == 0)
                Tick(all[i]);
    }

    void Tick(MissionRun run)
    {
        for (var i = run.Players.Count - 1; i >= 0; i--)
            Follow(run, run.Players[i]);
        run.Tick(Interval / 30.0);
        if (run.Result == null)
            return;
        all.Remove(run);
        foreach (var player in run.Players)
            Forget(player);
    }

    void Follow(MissionRun run, RunPlayer player)
    {
        if (player.Citizen is { } citizen)
        {
            if (player.HasDied && !citizen.Vitals.IsDead)
            {
                player.HasDied = false;
                run.Revive(player);
            }
        }
        else if (run.Scene.People.FirstOrDefault(one => one.Role.Id == player.Role) is { } back)
        {
            back.Vitals.Died += player.Die;
            run.Return(player, back);
        }
        else if (Universe.Now - player.LostAt > Patience)
            Remove(run, player, $"was offline for {Patience} s");
    }

    /// <param name="why">What the player did, for the log.</param>
    void Remove(MissionRun run, RunPlayer player, string why)
    {
        Log.Info($"{player.Name} has left mission {run.Mission.Number}: {why}.");
        Forget(player);
        run.Leave(player);
    }

    void Forget(RunPlayer player)
    {
        // The player may have begun another mission by now.
        if (byRole.TryGetValue(player.Role, out var known) && known.Player == player)
            byRole.Remove(player.Role);
        if (player.Citizen is { } citizen)
            citizen.Vitals.Died -= player.Die;
    }

    void Finish(Citizen citizen, uint unique, int? film)
    {
        if (!byRole.TryGetValue(citizen.Role.Id, out var known) || known.Run.Unique != unique
            || !known.Run.FinishOpening(known.Player) && !known.Run.Stages.Any(stage => stage.Finish(known.Player, film)))
            throw new RefusedException("The mission isn't waiting for this film.");
    }
}
