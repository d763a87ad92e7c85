using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Sound;
using Veyra.Config;
using Veyra.Server.World;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace FlowTests;

public class RidingTests
{
    const int Motorbike = 8, Boat = 11, Helicopter = 13;

    /// <summary>
    /// A motorbike's leap counts as a stunt. Vehicles are destroyed while their driver holds the throttle: a helicopter's rotor no longer
    /// carries it, neither tyres nor water are heard, and no tyre smokes.
    /// </summary>
    [Fact]
    public void A_motorbike_can_leap_and_a_wreck_neither_flies_nor_sounds()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server };
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        Sounds.OpenInMemory();
        var samples = new float[SoundFile.Rate / 50 * 2];

        var helicopter = Board(Helicopter, "Plane");
        game.RestUntil(() => helicopter.Transform.Position.Y > 25, () => $"The helicopter is at {helicopter.Transform.Position}.");
        Destroy(helicopter);
        game.Run(5);
        Assert.True(helicopter.Transform.Position.Y < 12, $"The wreck is still {helicopter.Transform.Position.Y} m high.");

        foreach (var (kind, place) in new[] { (Motorbike, "Plane"), (Boat, "Boat") })
        {
            var vehicle = Board(kind, place);
            game.RestUntil(() => IsHeard(vehicle) && vehicle.speed > 20, () => $"Vehicle {kind} moves at {vehicle.speed} km/h.");
            if (kind == Motorbike)
            {
                Leap(vehicle);
                Marksman.Press(Key.Space, true);
                game.RestUntil(() => Smokes(vehicle), () => $"No tyre smokes at {vehicle.speed} km/h.");
            }
            Destroy(vehicle);
            Marksman.Press(Key.Space, false);
            for (var frame = 0; frame < 80; frame++)
            {
                game.Step();
                IsHeard(vehicle);
                Smokes(vehicle);
            }
            Assert.False(Smokes(vehicle), "The tyres of the wreck still smoke.");
            Assert.False(IsHeard(vehicle), $"The wreck of vehicle {kind} still sounds as if it moved.");
        }

        // Puts the player into a new vehicle at the place of a parked one, with the throttle open.
        Vehicle Board(int kind, string place)
        {
            var entity = 0ul;
            server.Meet(1, (all, citizen) =>
            {
                citizen.Vitals.IsInvincible = true;
                var standing = all.Tables.Standing.First(one => one.Model == place);
                foreach (var other in citizen.Scene.Entities.Near<Veyra.Server.World.Vehicle>(standing.Place, 9).ToArray())
                    citizen.Scene.Entities.Remove(other);
                entity = all.Features.Get<Vehicles>().Put(citizen.Scene, kind, standing.Place, standing.Turn).Entity;
                citizen.Session.Push(Veyra.Protocol.SceneCmd.TeleportToPointNtf,
                    citizen.Scene.Teleport(citizen, standing.Place + new Vector3(0, 1, 0)));
            });
            game.RestUntil(() => VehicleManager.Contains(entity) && !TeleportToPointManager.IsTeleporting());
            game.Run(2);
            // A swimmer climbs aboard. In all other cases the server seats the player.
            if (PlayerManager.Controller!.FsmComp.CurrentState is SwimmingState && VehicleManager.TryQuery(entity, out var boat))
                PlayerManager.Controller.PlayerGetOnVehicleComp.GetOn(boat, ride: false);
            else
                server.Seat(1, entity, 0);
            game.RestUntil(() => Stroller.Vehicle?.NetId == entity,
                static () => $"The player's state is {PlayerManager.Controller!.FsmComp.CurrentState}.");
            Marksman.Press(Key.W, true);
            return Stroller.Vehicle!;
        }

        void Leap(Vehicle motorbike)
        {
            motorbike.Transform.Position += Vector3.UnitY * 6;
            motorbike.rb.Velocity = motorbike.Transform.Forward * 20;
            var leaps = 0;
            game.RestUntil(() =>
            {
                server.Meet(1, (all, citizen) => leaps = all.Features.Get<Stunts>().CountsOf(citizen.Role.Id).Leaps);
                return leaps > 0;
            }, () => $"The server knows of no leap; the motorbike is at {motorbike.Transform.Position}.");
            game.RestUntil(() => motorbike.VehicleEngineComp.IsALLWheelGrounded() && IsHeard(motorbike));
        }

        void Destroy(Vehicle vehicle)
        {
            server.Meet(1, (_, citizen) => citizen.Scene.Entities.Find<Veyra.Server.World.Vehicle>(vehicle.NetId)!.Vitals
                .Hurt(new Harm(HarmKind.Shot, double.MaxValue)));
            game.RestUntil(() => vehicle.VehicleStatusComp.IsDead);
            Marksman.Press(Key.W, false);
        }

        // Smoke only moves on while it is drawn.
        static bool Smokes(Vehicle vehicle)
        {
            Graphics.DrawFrame();
            var smoke = new List<Particles>();
            vehicle.Object.GetAllInChildren(smoke);
            return smoke.Exists(static puffs => puffs.Object.Name.StartsWith("Tyre", StringComparison.Ordinal) && puffs.Count > 0);
        }

        // Sounds only go on while they are rendered.
        bool IsHeard(Vehicle vehicle)
        {
            Sounds.Update(vehicle.Transform.Position, System.Numerics.Quaternion.Identity);
            Sounds.Render(samples);
            return AudioManager.IsPlaying(ConfigLoader.AudioVehicleMap[vehicle.vehicleConfigId].tireNoiseSound, vehicle.Object);
        }
    }
}
