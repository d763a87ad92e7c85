using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// Manages passive mode, in which players can't fight each other, the wanted level and arrests. A wanted player can't enter passive mode.
/// </summary>
sealed class PassiveMode : Feature
{
    /// <summary>Seconds after harming people of the city in which a player can't lose the wanted level.</summary>
    const double Hot = 30;

    /// <summary>Seconds after which one attack on people of the city is forgotten.</summary>
    const double Forgiveness = 60;

    /// <summary>Time after leaving passive mode before a player can enter it again.</summary>
    static readonly TimeSpan pause = TimeSpan.FromMinutes(10);

    /// <summary>
    /// Wanted levels, arrests, pauses and the players' choices by role. They are stored, so that reconnecting or another scene changes none
    /// of them.
    /// </summary>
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
        var (stars, isPassive, pauseEnds, isPeaceful, isArrested) = standings.Find(citizen.Role.Id) ?? new PoliceRecord(0, false, 0);
        var standing = citizen.State.WantedStatusInfo =
            new() { WantedLevel = stars, PassiveMode = isPassive, CdEndTime = pauseEnds, IsPeaceful = isPeaceful };
        // The police looks for players in the city only, and continues when a player returns. An arrest that was interrupted goes on, too.
        if (citizen.Scene is City)
            (citizen.WantedInStreets, citizen.State.Status!.IsArrested) = ((int)standing.WantedLevel, isArrested);
        else
            standing.WantedLevel = 0;
    }

    internal override void Arrive(Citizen citizen) => Tell(citizen);

    /// <summary>Stores the wanted level and the arrest of a player who leaves the city, for the return.</summary>
    internal override void Leave(Citizen citizen)
    {
        if (citizen is { Scene: City, State: { WantedStatusInfo: { } standing, Status: { } status } }
            && (standings.Find(citizen.Role.Id) is not { } kept
                || (kept.Stars, kept.IsArrested) != (standing.WantedLevel, status.IsArrested)))
            Keep(citizen);
    }

    void Keep(Citizen citizen)
    {
        var standing = citizen.State.WantedStatusInfo!;
        var (stars, isArrested) = AskPolice(citizen);
        standings.Put(citizen.Role.Id, new PoliceRecord(stars, standing.PassiveMode, standing.CdEndTime, citizen.IsPeaceful, isArrested));
    }

    /// <summary>
    /// Returns the wanted level, and whether the player is arrested. Outside of the city, the wanted level that clients know is 0, but the
    /// police will continue when the player returns.
    /// </summary>
    (uint Stars, bool IsArrested) AskPolice(Citizen citizen) => citizen.Scene is City
        ? (citizen.State.WantedStatusInfo!.WantedLevel, citizen.State.Status!.IsArrested)
        : standings.Find(citizen.Role.Id) is { } kept ? (kept.Stars, kept.IsArrested) : default;

    /// <summary>Takes over the wanted level from the player's client, whose own patrol cars look for the player.</summary>
    SetCrimeWantedLevelRes Want(Citizen citizen, SetCrimeWantedLevelReq request)
    {
        var isPossible = request.WantedLevel is >= 0 and <= PeopleRules.MostWanted;
        if (isPossible)
        {
            if (request.IsCaught && citizen is { Vitals.IsDead: false, State.WantedStatusInfo.WantedLevel: > 0 })
                citizen.Tell(static update => update.Status = new BaseStatus { IsArrested = true });
            // A player who has escaped the patrol cars has also got away with earlier deeds, except for very recent ones.
            if (request.WantedLevel == 0 && citizen.WantedInStreets > 0 && Universe.Now - citizen.DeedAt > Hot)
                citizen.Deeds = 0;
            citizen.WantedInStreets = request.WantedLevel;
            Tell(citizen);
        }
        return new SetCrimeWantedLevelRes { SetSuccessFlag = isPossible };
    }

    /// <summary>Counts a deed against people of the city. The server does so, since the client can't judge them.</summary>
    internal void Blame(Citizen citizen)
    {
        Forgive(citizen);
        (citizen.Deeds, citizen.DeedAt) = (Math.Min(citizen.Deeds + 1, PeopleRules.MostWanted), Universe.Now);
        Tell(citizen);
    }

    /// <summary>Ends the search for a player, and the arrest.</summary>
    internal void Pardon(Citizen citizen)
    {
        citizen.Deeds = citizen.WantedInStreets = 0;
        if (citizen.State.Status!.IsArrested)
            citizen.Tell(static update => update.Status = new BaseStatus());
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

    /// <summary>Forgets one deed a minute, and all when the player has died.</summary>
    void Forgive(Citizen citizen)
    {
        for (; citizen.Deeds > 0 && Universe.Now - citizen.DeedAt > Forgiveness; citizen.DeedAt += Forgiveness)
            citizen.Deeds--;
        if (citizen.Vitals.IsDead)
            citizen.Deeds = 0;
    }

    /// <summary>
    /// Sends the wanted level: either that of the client's patrol cars or the number of deeds that the server has counted, whichever is
    /// higher. Outside of the city it is 0. Also sends whether there are any such deeds, because only these allow attacks on others.
    /// </summary>
    void Tell(Citizen citizen)
    {
        var standing = citizen.State.WantedStatusInfo!;
        var (level, isGuilty) = citizen.Scene is City
            ? ((uint)Math.Max(citizen.Deeds, citizen.WantedInStreets), citizen.Deeds > 0) : default;
        if ((standing.WantedLevel, standing.IsGuilty) == (level, isGuilty))
            return;
        (standing.WantedLevel, standing.IsGuilty) = (level, isGuilty);
        citizen.Tell(update => update.WantedStatusInfo = standing);
    }

    /// <summary>Turns fights with other players on or off. Wanted players, and those who have just fought, can't turn them off.</summary>
    void KeepPeace(Citizen citizen, PeacefulStateReq request)
    {
        const double fight = 60;
        if (request.PeacefulState == citizen.IsPeaceful)
            return;
        var standing = citizen.State.WantedStatusInfo!;
        if (request.PeacefulState && (AskPolice(citizen).Stars > 0 || Universe.Now - citizen.LastFight < fight))
            throw new RefusedException("The player is wanted or was in a fight a moment ago.", Refusal.NoPassiveModeNow);
        standing.IsPeaceful = request.PeacefulState;
        citizen.Tell(update => update.WantedStatusInfo = standing);
        Keep(citizen);
    }

    void Change(Citizen citizen, ChangePassiveModeReq request)
    {
        var standing = citizen.State.WantedStatusInfo!;
        var now = Server.Clock.GetUtcNow();
        if (standing.PassiveMode == request.Active)
            return;
        if (request.Active && (AskPolice(citizen).Stars > 0 || (long)standing.CdEndTime > now.ToUnixTimeSeconds()))
            throw new RefusedException("The player is wanted or was passive a moment ago.", Refusal.NoPassiveModeNow);
        standing.PassiveMode = request.Active;
        standing.CdEndTime = request.Active ? 0 : (ulong)(now + pause).ToUnixTimeSeconds();
        citizen.Tell(update => update.WantedStatusInfo = standing);
        Keep(citizen);
    }
}
