using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Nobody fights with somebody in passive mode. Whom the police looks for can't hide there.
sealed class PassiveMode : Feature
{
    /// Seconds in which nobody gets away with a deed, and after which one is forgotten.
    const double Hot = 30, Forgiveness = 60;

    static readonly TimeSpan pause = TimeSpan.FromMinutes(10);

    /// By role, so that nobody gets round the pause by coming back in.
    readonly Shelf<PoliceRecord> standings;

    public PassiveMode(GameServer server) : base(server)
    {
        standings = new(server.Database, "standings");
        Answer(SceneCmd.ChangePassiveMode, Change);
        Answer(SceneCmd.SetCrimeWantedLevel, Want);
        Answer(SceneCmd.SetHostileRelationPeacefulState, KeepPeace);
    }

    internal override void Enter(Citizen citizen)
    {
        var (stars, isPassive, pauseEnds) = standings.Find(citizen.Role.Id) ?? new PoliceRecord(0, false, 0);
        var standing = citizen.State.WantedStatusInfo = new() { WantedLevel = stars, PassiveMode = isPassive, CdEndTime = pauseEnds };
        // The police looks for people in the city only, and goes on where it has lost them.
        if (citizen.Scene is City)
            citizen.WantedInStreets = (int)standing.WantedLevel;
        else
            standing.WantedLevel = 0;
    }

    /// <summary>Stars wait for whoever leaves the city with them.</summary>
    internal override void Leave(Citizen citizen)
    {
        if (citizen.Scene is City && citizen.State.WantedStatusInfo is { } standing
            && standings.Find(citizen.Role.Id)?.Stars != standing.WantedLevel)
            Keep(citizen);
    }

    void Keep(Citizen citizen)
    {
        var standing = citizen.State.WantedStatusInfo!;
        standings.Put(citizen.Role.Id, new PoliceRecord(standing.WantedLevel, standing.PassiveMode, standing.CdEndTime));
    }

    /// The patrol cars of his streets are his own, so he says himself whether they look for him.
    SetCrimeWantedLevelRes Want(Citizen citizen, SetCrimeWantedLevelReq request)
    {
        var isPossible = request.WantedLevel is >= 0 and <= PeopleRules.MostWanted;
        if (isPossible)
        {
            // Who got away in his streets got away altogether, unless he has just done it.
            if (request.WantedLevel == 0 && citizen.WantedInStreets > 0 && Universe.Now - citizen.DeedAt > Hot)
                citizen.Deeds = 0;
            citizen.WantedInStreets = request.WantedLevel;
            Tell(citizen);
        }
        return new SetCrimeWantedLevelRes { SetSuccessFlag = isPossible };
    }

    /// For what he has done to people of the city, of whom his game doesn't know what they are worth.
    internal void Blame(Citizen citizen)
    {
        Forgive(citizen);
        (citizen.Deeds, citizen.DeedAt) = (Math.Min(citizen.Deeds + 1, PeopleRules.MostWanted), Universe.Now);
        Tell(citizen);
    }

    /// The police has had him.
    internal void Pardon(Citizen citizen)
    {
        citizen.Deeds = citizen.WantedInStreets = 0;
        Tell(citizen);
    }

    internal override void Tick(Scene scene)
    {
        foreach (var citizen in scene.Citizens)
            if (citizen.Deeds > 0 && (citizen.Vitals.IsDead || Universe.Now - citizen.DeedAt > Forgiveness))
            {
                Forgive(citizen);
                Tell(citizen);
            }
    }

    /// One deed a minute.
    void Forgive(Citizen citizen)
    {
        for (; citizen.Deeds > 0 && Universe.Now - citizen.DeedAt > Forgiveness; citizen.DeedAt += Forgiveness)
            citizen.Deeds--;
        if (citizen.Vitals.IsDead)
            citizen.Deeds = 0;
    }

    /// The higher of both numbers counts.
    void Tell(Citizen citizen)
    {
        var standing = citizen.State.WantedStatusInfo!;
        var level = (uint)Math.Max(citizen.Deeds, citizen.WantedInStreets);
        if (standing.WantedLevel > 0 || level > 0)
            citizen.WantedAt = Universe.Now;
        if (standing.WantedLevel == level)
            return;
        standing.WantedLevel = level;
        citizen.Tell(update => update.WantedStatusInfo = standing);
    }

    /// Not for whom the police looks for, nor in the midst of a fight.
    void KeepPeace(Citizen citizen, PeacefulStateReq request)
    {
        const double fight = 60;
        if (request.PeacefulState && (citizen.State.WantedStatusInfo!.WantedLevel > 0 || Universe.Now - citizen.LastFight < fight))
            throw new RefusedException("He is wanted, or has fought a moment ago.", Refusal.NoPassiveModeNow);
        citizen.IsPeaceful = request.PeacefulState;
    }

    void Change(Citizen citizen, ChangePassiveModeReq request)
    {
        var standing = citizen.State.WantedStatusInfo!;
        var now = Server.Clock.GetUtcNow();
        if (standing.PassiveMode == request.Active)
            return;
        if (request.Active && (standing.WantedLevel > 0 || (long)standing.CdEndTime > now.ToUnixTimeSeconds()))
            throw new RefusedException("He is wanted, or was passive a moment ago.", Refusal.NoPassiveModeNow);
        standing.PassiveMode = request.Active;
        standing.CdEndTime = request.Active ? 0 : (ulong)(now + pause).ToUnixTimeSeconds();
        citizen.Tell(update => update.WantedStatusInfo = standing);
        Keep(citizen);
    }
}
