using Veyra.Protocol;
using Veyra.Server.World;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace FlowTests;

static class Boarding
{
    /// <summary>Puts a player at the wheel of a new vehicle, at the place of a parked vehicle of the named model.</summary>
    /// <param name="rest">Seconds before the player gets in, in which the vehicle comes to rest.</param>
    internal static Vehicle Board(this PlayedGame game, NearServer server, int kind, string place, ulong account = 1,
        double rest = 2)
    {
        var (entity, there) = (0ul, default(Vector3));
        server.Meet(account, (all, citizen) =>
        {
            var standing = all.Tables.Standing.First(one => one.Model == place);
            foreach (var other in citizen.Scene.Entities.Near<Veyra.Server.World.Vehicle>(standing.Place, 9).ToArray())
                citizen.Scene.Entities.Remove(other);
            entity = all.Features.Get<Vehicles>().Put(citizen.Scene, kind, standing.Place, standing.Turn).Entity;
            there = standing.Place + Vector3.UnitY;
            citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, there));
        });
        game.RestUntil(static () => UIManager.IsOpen(PanelEnum.LoadingNew));
        game.RestUntil(() => VehicleManager.Contains(entity) && Vector3.Distance(PlayerManager.PlayerTransform!.Position, there) < 9
            && !UIManager.IsOpen(PanelEnum.LoadingNew));
        game.Run(rest);
        // A swimmer climbs aboard. In all other cases the server seats the player.
        if (PlayerManager.Controller!.FsmComp.CurrentState is SwimmingState && VehicleManager.TryQuery(entity, out var boat))
            PlayerManager.Controller.PlayerGetOnVehicleComp.GetOn(boat, ride: false);
        else
            server.Seat(account, entity, 0);
        game.RestUntil(() => Stroller.Vehicle?.NetId == entity,
            static () => $"The player's state is {PlayerManager.Controller!.FsmComp.CurrentState}.");
        return Stroller.Vehicle!;
    }
}
