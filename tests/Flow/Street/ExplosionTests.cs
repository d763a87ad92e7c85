using Engine.Input;
using Engine.Physics;
using Veyra.Server.World;

namespace FlowTests.Street;

public class ExplosionTests
{
    const int Saloon = 1;

    static Vector3 Place => PlayerManager.PlayerTransform!.Position;

    /// <summary>The doors of the car fly as well, and must not carry the player along.</summary>
    [Fact]
    public void An_exploding_car_throws_the_player_a_few_metres() => SharedGame.Play(static (game, server) =>
    {
        var (fastest, metres) = BlowUp(game, server, PutCar(game, server, metres: 1.3f));
        Assert.InRange(fastest, 3, 10);
        Assert.InRange(metres, 1, 9);
    });

    /// <summary>On the way to a car, the player's collider is a trigger. It becomes solid again during the flight.</summary>
    [Fact]
    public void Whoever_is_thrown_on_the_way_to_a_car_can_walk_afterwards() => SharedGame.Play(static (game, server) =>
    {
        for (var times = 0; times < 2; times++)
        {
            var car = PutCar(game, server, metres: 2.4f);
            PlayerManager.Controller!.PlayerGetOnVehicleComp.GetOn(VehicleManager.VehiclesList[car], ride: false);
            game.Run(0.1);
            Assert.True(PlayerManager.Controller.PlayerGetOnVehicleComp.IsGettingOn);
            BlowUp(game, server, car);
            // The player walks back towards the car's place, because a wall may be ahead.
            var landed = Place;
            var stroller = new Stroller();
            for (var end = Time.Now + 5; Time.Now < end && Vector3.Distance(landed, Place) < 1; game.Step())
                stroller.GoTo(landed - Vector3.UnitZ * 3, near: 0.5f);
            Stroller.Rest();
            Assert.True(Vector3.Distance(landed, Place) >= 1, $"The player can't walk after explosion {times + 1}.");
        }
    });

    /// <summary>The order to fly arrives while the player is being moved to another place.</summary>
    [Fact]
    public void An_explosion_during_a_teleport_changes_nothing() => SharedGame.Play(static (game, server) =>
    {
        server.Teleport(Place + new Vector3(0, 0.05f, 0.5f));
        game.RestUntil(static () => !PlayerManager.Controller!.Motor.IsEnabled);
        server.Meet(1, static (_, citizen) => Hits.KnockBack(citizen.Scene, citizen.Role.Place + Vector3.UnitX));
        game.RestUntil(static () => !TeleportToPointManager.IsTeleporting() && !InputManager.IsOff
            && !UIManager.IsOpen(PanelEnum.LoadingNew) && PlayerManager.Controller!.Motor.IsEnabled);
        game.Run(1);
        Marksman.Press(Key.W, true);
        game.Run(1);
        var from = Place;
        game.Run(0.5);
        var speed = Vector3.Distance(from, Place) / 0.5f;
        Stroller.Rest();
        // Players run at 4 m/s, or more slowly if somebody is in the way.
        Assert.InRange(speed, 1, 6);
    });

    /// <summary>A body that turns rolls along an edge like a wheel, such as a kerb or the roof of a car.</summary>
    [Fact]
    public void Whoever_lands_on_an_edge_can_walk_soon() => SharedGame.Play(static (game, server) =>
    {
        var start = Place;
        var edge = new SceneObject("edge") { Layer = Layers.Find("Grounds") };
        edge.Transform.Position = start + new Vector3(-0.5f, 0, 0);
        var stone = edge.Add<BoxCollider>();
        (stone.Size, stone.Material) = (new Vector3(1, 0.6f, 20), new PhysicsMaterial { Friction = 1 });
        server.Meet(1, static (_, citizen) => Hits.KnockBack(citizen.Scene, citizen.Role.Place - Vector3.UnitZ));
        var flight = PlayerManager.Controller!.GetComp<MoveToComp>()!;
        game.RestUntil(() => flight.IsMoving);
        PlayerManager.PlayerTransform!.Position = start + new Vector3(0.12f, 0.275f, 0);
        var body = PlayerManager.Controller!.Get<RigidBody>()!;
        (body.Velocity, body.AngularVelocity) = (new Vector3(0, 0, 0.96f), new Vector3(0, -8, 0));
        game.Run(2);
        edge.Destroy();
        Assert.False(flight.IsMoving);
    });

    /// <summary>Puts a car at this distance on one side of the player. On the other side the street is free.</summary>
    static ulong PutCar(PlayedGame game, NearServer server, float metres)
    {
        // The player aims first, because traffic may push a car that waits.
        for (var frames = 0; frames < 60; frames++)
        {
            Marksman.Aim(Place + new Vector3(0, 1, 10));
            game.Step();
        }
        Stroller.Rest();
        var car = 0ul;
        server.Meet(1, (all, citizen) =>
            car = all.Features.Get<Vehicles>().Put(citizen.Scene, Saloon, citizen.Role.Place + new Vector3(0, 0.3f, -metres), 90).Entity);
        game.RestUntil(() => VehicleManager.Contains(car));
        return car;
    }

    /// <summary>Returns the player's top speed in metres per second, and the distance in metres after 3 seconds.</summary>
    static (float Fastest, float Metres) BlowUp(PlayedGame game, NearServer server, ulong car)
    {
        var (from, fastest) = (Place, 0f);
        var body = PlayerManager.Controller!.Get<RigidBody>()!;
        server.Meet(1, (_, citizen) =>
            citizen.Scene.Entities.Find<Veyra.Server.World.Vehicle>(car)!.Vitals.Hurt(new(HarmKind.Shot, double.MaxValue)));
        for (var frames = 0; frames < 150; frames++)
        {
            game.Step();
            fastest = MathF.Max(fastest, body.IsKinematic ? 0 : body.Velocity.Length());
        }
        server.Meet(1, (_, citizen) => citizen.Scene.Entities.Remove(citizen.Scene.Entities.Find<Veyra.Server.World.Vehicle>(car)!));
        var metres = Vector3.Distance(from, Place);
        // The doors of the car lie on the ground for five seconds, perhaps in the way of the player or the next car.
        game.Run(3);
        return (fastest, metres);
    }
}
