using Engine.Assets;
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
    /// carries it, and neither tyres nor water are heard.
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
                Leap(vehicle);
            Destroy(vehicle);
            for (var frame = 0; frame < 50; frame++)
            {
                game.Step();
                IsHeard(vehicle);
            }
            Assert.False(IsHeard(vehicle), $"The wreck of vehicle {kind} still sounds as if it moved.");
        }

        // The throttle is open from the start.
        Vehicle Board(int kind, string place)
        {
            server.Meet(1, static (_, citizen) => citizen.Vitals.IsInvincible = true);
            var vehicle = game.Board(server, kind, place);
            Marksman.Press(Key.W, true);
            return vehicle;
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

        // Sounds only go on while they are rendered.
        bool IsHeard(Vehicle vehicle)
        {
            Sounds.Update(vehicle.Transform.Position, System.Numerics.Quaternion.Identity);
            Sounds.Render(samples);
            return AudioManager.IsPlaying(ConfigLoader.AudioVehicleMap[vehicle.vehicleConfigId].tireNoiseSound, vehicle.Object);
        }
    }
}
