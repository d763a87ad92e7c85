using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Lets players in a loot run revive each other. A player who falls while a mate is still standing can be helped up for a while.
/// </summary>
sealed class FirstAid : Feature
{
    /// <summary>Maximum distance in metres at which a player can help another.</summary>
    const float Reach = 3;

    /// <summary>Share of the full health that a revived player gets.</summary>
    const double Rest = 0.4;

    /// <summary>Seconds during which a mate without a connection still counts as present.</summary>
    const double Blink = 20;

    /// <summary>
    /// Limits how soon each role may help again. Otherwise, somebody who breaks off again and again would keep all others from helping.
    /// </summary>
    readonly Budgets<ulong> rests;

    public FirstAid(GameServer server) : base(server)
    {
        rests = new(server.Clock, 1, LootRunRules.RestAfterHelp);
        Answer(SceneCmd.TryRecicvalOther, (Citizen citizen, RevivalReq request) => Begin(citizen, request.Entity));
        Answer(SceneCmd.StopRevivalOther, (Citizen citizen, RevivalReq _) => Stop(citizen));
        Answer(SceneCmd.GiveUpRevival, (Citizen citizen, RevivalReq _) => Die(citizen));
    }

    /// <summary>
    /// Always sends a state, also an empty one: the game of a player who returns keeps the last state that it knows, and may have missed
    /// the end of a revival.
    /// </summary>
    internal override void Enter(Citizen citizen) => citizen.State.RevivalInfo = new PersonRevivalProto();

    internal override void Leave(Citizen citizen) => Stop(citizen);

    /// <summary>Called when a player has no health left. Returns true if the player can still be revived.</summary>
    internal bool Catch(Citizen citizen)
    {
        if (citizen.IsDown)
            return true;
        if (citizen.Scene is not LootRun run || !run.IsInPlay(citizen) || !HasMate(run, citizen))
            return false;
        Stop(citizen);
        Tell(citizen, new PersonRevivalProto { DeadStamp = After(Server.Tables.ClientSetting.dyingCountdownTime) });
        return true;
    }

    internal override void Tick(Scene scene)
    {
        if (scene is not LootRun run)
            return;
        foreach (var citizen in scene.People.Where(static citizen => citizen.IsDown).ToArray())
        {
            var state = citizen.State.RevivalInfo!;
            if (state.State == RevivalStateProto.RevivalByOther && scene.Find(state.OtherEntity) is { Vitals.IsDead: false } helper
                && IsHelping(helper, citizen) && IsNear(helper, citizen, Reach + 1))
            {
                if (state.EndStamp > (ulong)Universe.Stamp)
                    continue;
                Stop(helper);
                Tell(citizen, new PersonRevivalProto());
                citizen.Vitals.Heal(citizen.Vitals.Most * Rest);
            }
            else if (state.DeadStamp <= (ulong)Universe.Stamp || !HasMate(run, citizen))
                Die(citizen);
            else if (state.State != RevivalStateProto.None)
                Tell(citizen, new PersonRevivalProto { DeadStamp = state.DeadStamp });
        }
        // Frees helpers whose patient has died or left.
        foreach (var helper in scene.People)
            if (helper.State.RevivalInfo is { State: RevivalStateProto.RevivalOther } state
                && scene.Find(state.OtherEntity)?.State.RevivalInfo is not { State: RevivalStateProto.RevivalByOther })
                Stop(helper);
    }

    void Begin(Citizen helper, ulong entity)
    {
        if (helper.Vitals.IsDead || helper.State.RevivalInfo is { State: not RevivalStateProto.None }
            || helper.Scene.Find(entity) is not { IsDown: true } citizen
            || citizen.State.RevivalInfo!.State != RevivalStateProto.None || !IsNear(helper, citizen, Reach)
            || !rests.Has(helper.Role.Id, LootRunRules.RestAfterHelp))
            return;
        var end = After(Server.Tables.ClientSetting.revivalTime);
        Tell(helper, new PersonRevivalProto { State = RevivalStateProto.RevivalOther, OtherEntity = entity, EndStamp = end });
        Tell(citizen, new PersonRevivalProto
        {
            State = RevivalStateProto.RevivalByOther, OtherEntity = helper.Entity, EndStamp = end,
            DeadStamp = citizen.State.RevivalInfo.DeadStamp,
        });
    }

    /// <summary>Ends the player's help for another one, who then waits for help again from the next frame on.</summary>
    void Stop(Citizen helper)
    {
        if (helper.State.RevivalInfo is not { State: RevivalStateProto.RevivalOther })
            return;
        Tell(helper, new PersonRevivalProto());
        rests.Empty(helper.Role.Id);
    }

    static bool IsHelping(Citizen helper, Citizen whom) =>
        helper.State.RevivalInfo is { State: RevivalStateProto.RevivalOther, OtherEntity: var helped } && helped == whom.Entity;

    static void Die(Citizen citizen)
    {
        if (!citizen.IsDown)
            return;
        Tell(citizen, new PersonRevivalProto());
        citizen.Tell(static update => update.Status = new BaseStatus { IsDead = true });
    }

    /// <summary>Tells whether another player of the run is still standing, or has lost the connection only a moment ago.</summary>
    static bool HasMate(LootRun run, Citizen citizen) => run.Runners.Exists(mate => mate is { HasCome: true, Result: PlaySettleResult.None }
        && mate.Role != citizen.Role.Id && !(run.Now - mate.AwaySince > Blink)
        && run.Citizens.FirstOrDefault(other => other.Role.Id == mate.Role)?.Vitals.IsDead != true);

    static bool IsNear(Citizen one, Citizen other, float metres) => Vector3.Distance(one.Role.Place, other.Role.Place) <= metres;

    static void Tell(Citizen citizen, PersonRevivalProto state) => citizen.Tell(update => update.RevivalInfo = state);

    ulong After(double seconds) => (ulong)(Universe.Stamp + (long)(seconds * 1000));
}
