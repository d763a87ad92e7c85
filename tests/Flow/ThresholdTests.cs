using Engine.Assets;
using Engine.Input;
using Engine.Physics;

namespace FlowTests;

public class ThresholdTests
{
    const int Dealer = 13, Compact = 2, Scooter = 9;

    /// <summary>Distance to the door at which a vehicle starts, in metres.</summary>
    const float Start = 4.5f;

    /// <summary>Distance in metres from the start within which no other vehicle may stand.</summary>
    const float Room = 9;

    /// <summary>Speed of the vehicle in metres per second.</summary>
    const float Speed = 9;

    /// <summary>Only the barrier in the door keeps vehicles out: without it, a scooter gets in.</summary>
    [Fact]
    public void Vehicles_cannot_enter_a_shop()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server };
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        server.Teleport(server.FindShop(Dealer));
        var barriers = new Collider[2];
        game.RestUntil(() => FindBarriers() > 0);
        var (toCity, turn) = (barriers[0].Transform.World, barriers[0].Transform.WorldAngles.Y + 180);
        System.Numerics.Matrix4x4.Invert(toCity, out var toDoor);
        var start = Vector3.Transform(new Vector3(0, 0, Start), toCity) with { Y = 0.2f };
        Veyra.Server.World.Vehicle? ridden = null;
        foreach (var (kind, isShut, getsIn) in new[] { (Compact, true, false), (Scooter, true, false), (Scooter, false, true) })
        {
            // A player who was thrown off has to stand up first.
            game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is MoveState or SeatedStateBase);
            server.Meet(1, (all, citizen) =>
            {
                citizen.Seat?.Free();
                // Besides the last vehicle, cars may be parked there.
                foreach (var other in citizen.Scene.Entities.Near<Veyra.Server.World.Vehicle>(start, Room).ToArray())
                    citizen.Scene.Entities.Remove(other);
                ridden = all.Features.Get<Veyra.Server.World.Vehicles>().Put(citizen.Scene, kind, start, turn);
                ridden.Seats[0].Take(citizen);
            });
            game.RestUntil(() => Stroller.Vehicle?.NetId == ridden!.Entity);
            game.Run(0.5);
            // The room may have been loaded again, with new barriers.
            foreach (var barrier in barriers.AsSpan(0, isShut ? 0 : FindBarriers()))
                barrier.IsEnabled = false;
            var vehicle = Stroller.Vehicle!;
            vehicle.Transform.SetPose(start with { Y = vehicle.Transform.Position.Y }, Angles.ToRotation(new Vector3(0, turn, 0)));
            vehicle.rb.Velocity = vehicle.Transform.Forward * Speed;
            Marksman.Press(Key.W, true);
            var deepest = Start;
            for (var frame = 0; frame < 100; frame++)
            {
                game.Step();
                deepest = Math.Min(deepest, Vector3.Transform(vehicle.Transform.Position, toDoor).Z);
            }
            Marksman.Press(Key.W, false);
            Assert.True(deepest < 0 == getsIn,
                $"Vehicle {kind} gets to {deepest:0.0} m before the door, which is {(isShut ? "shut" : "open")}.");
        }

        int FindBarriers() =>
            PhysicsWorld.Overlap(new Capsule(5, 10), PlayerManager.Controller!.Transform.Position, barriers, Layers.Mask("Thresholds"));
    }
}
