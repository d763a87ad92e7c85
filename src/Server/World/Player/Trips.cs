using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Teleports players to places that they choose on the map.</summary>
sealed class Trips : Feature
{
    public Trips(GameServer server) : base(server) => Answer(SceneCmd.Teleport, (Citizen citizen, TeleportReq request) =>
    {
        if (!server.Tables.Teleport.TryGetValue(request.CfgId, out var place))
            throw new RefusedException("There is no trip to this place.", Refusal.NotOffered);
        Check(citizen);
        if (citizen.Scene is not City)
            throw new RefusedException("The player must return to the city first.", Refusal.BusyElsewhere);
        citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen,
            citizen.Scene.FindRoomAt(place.position, place.rotation), place.rotation));
    });

    /// <summary>Throws unless the player stands in the city or at home, has no mission or job, and isn't wanted.</summary>
    internal void Check(Citizen citizen)
    {
        if (citizen.Scene is not (City or Home))
            throw new RefusedException("The player can't leave this scene by a trip.", Refusal.BusyElsewhere);
        if (citizen.Vitals.IsDead || citizen.Seat != null)
            throw new RefusedException("The player must be alive and on foot.", Refusal.OnFootOnly);
        if (citizen.State.WantedStatusInfo is { WantedLevel: > 0 })
            throw new RefusedException("The player is wanted by the police.", Refusal.NotWhileWanted);
        Server.Features.Get<Runs>().CheckIsFree(citizen);
    }
}
