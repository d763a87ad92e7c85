using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Nobody fights with somebody in passive mode. Whom the police looks for can't hide there.
sealed class PassiveMode : Feature
{
    const int MostWanted = 5;

    static readonly TimeSpan pause = TimeSpan.FromMinutes(10);

    /// By role, so that nobody gets round the pause by coming back in.
    readonly Shelf<WantedStatusProto> standings;

    public PassiveMode(GameServer server) : base(server)
    {
        standings = new(server.Database, "standings");
        Answer(SceneCmd.ChangePassiveMode, Change);
        Answer(SceneCmd.SetCrimeWantedLevel, Want);
        // Nobody can fight yet, so everybody may keep the peace.
        Answer(SceneCmd.SetHostileRelationPeacefulState, static (Session _, PeacefulStateReq _) => { });
    }

    internal override void Enter(Citizen citizen)
    {
        citizen.State.WantedStatusInfo = standings.Find(citizen.Role.Id) ?? new();
        // Nobody is after who has just come.
        citizen.State.WantedStatusInfo.WantedLevel = 0;
    }

    /// The patrol cars of his streets are his own, so he says himself whether they look for him.
    SetCrimeWantedLevelRes Want(Citizen citizen, SetCrimeWantedLevelReq request)
    {
        var isPossible = request.WantedLevel is >= 0 and <= MostWanted;
        if (isPossible)
        {
            var standing = citizen.State.WantedStatusInfo!;
            if (standing.WantedLevel > 0 || request.WantedLevel > 0)
                citizen.WantedAt = Universe.Now;
            standing.WantedLevel = (uint)request.WantedLevel;
            citizen.Tell(update => update.WantedStatusInfo = standing);
        }
        return new SetCrimeWantedLevelRes { SetSuccessFlag = isPossible };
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
        standings.Put(citizen.Role.Id, standing);
    }
}
