/*
 * Plays the game against a server of its own and checks how vehicles, races and cameras behave.
 * The one test starts a session and passes it to Race and then to LeaveOnTheWayIn, before it
 * boards a helicopter, a motorbike and a boat and destroys each. All stages share that session and
 * the static managers, so a key left pressed or a player left in another scene would disturb the
 * next stage. Changes are made on the server through Meet, and RestUntil then waits until the game
 * shows them.
 */
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Sound;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.World;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace FlowTests;

public class RidingTests
{
    const int Car = 1, Motorbike = 8, Boat = 11, Helicopter = 13;

    /// <summary>
    /// A motorbike's leap counts as a stunt. Vehicles are destroyed while their driver holds the throttle: a helicopter's rotor no longer
    /// carries it, neither tyres nor water are heard, and no tyre smokes.
    /// </summary>
    [Fact]
    public void A_motorbike_can_leap_and_a_wreck_neither_flies_nor_sounds()
    {
        using var server = new NearServer();
        // The game connects through this relay, so that Race can delay its messages. The address
        // has to be set before the game is created and starts to connect.
        using var network = new GoBetween(server.Address);
        PlatformService.Address = network.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server };
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        Race(game, server, network);
        LeaveOnTheWayIn(game, server);
        Sounds.OpenInMemory();
        // At a rate of 48000, for example, this holds 1920 floats. Nobody reads them: IsHeard
        // renders into the same buffer each time just to move the sounds on.
        var samples = new float[SoundFile.Rate / 50 * 2];

        var helicopter = Board(Helicopter, "Plane");
        // Board has pressed W, so the helicopter climbs. It must be above 25 m before it is hit,
        // or a height below 12 m five seconds later wouldn't prove a fall.
        game.RestUntil(() => helicopter.Transform.Position.Y > 25, () => $"The helicopter is at {helicopter.Transform.Position}.");
        Destroy(helicopter);
        game.Run(5);
        Assert.True(helicopter.Transform.Position.Y < 12, $"The wreck is still {helicopter.Transform.Position.Y} m high.");

        foreach (var (kind, place) in new[] { (Motorbike, "Plane"), (Boat, "Boat") })
        {
            var vehicle = Board(kind, place);
            // The silence checked at the end means something only if the vehicle was heard before.
            // IsHeard comes first so that sound is rendered at each poll, even while the vehicle
            // is still slow.
            game.RestUntil(() => IsHeard(vehicle) && vehicle.speed > 20, () => $"Vehicle {kind} moves at {vehicle.speed} km/h.");
            if (kind == Motorbike)
            {
                Leap(vehicle);
                // Space is pressed while W is still held, and smoke must be seen now, or its
                // absence from the wreck would prove nothing.
                Marksman.Press(Key.Space, true);
                game.RestUntil(() => Smokes(vehicle), () => $"No tyre smokes at {vehicle.speed} km/h.");
            }
            Destroy(vehicle);
            Marksman.Press(Key.Space, false);
            for (var frame = 0; frame < 80; frame++)
            {
                // Both results are dropped, since the calls matter for what they do: one renders
                // sound and the other draws. Without them the old sound and smoke would still be
                // there for the assertions below.
                game.Step();
                IsHeard(vehicle);
                Smokes(vehicle);
            }
            Assert.False(Smokes(vehicle), "The tyres of the wreck still smoke.");
            Assert.False(IsHeard(vehicle), $"The wreck of vehicle {kind} still sounds as if it moved.");
        }

        // The throttle is open from the start.
        Vehicle Board(int kind, string place)
        {
            // The driver is made invincible before each ride, so that the end of one vehicle
            // doesn't kill him before he can board the next.
            server.Meet(1, static (_, citizen) => citizen.Vitals.IsInvincible = true);
            var vehicle = game.Board(server, kind, place);
            Marksman.Press(Key.W, true);
            return vehicle;
        }

        void Leap(Vehicle motorbike)
        {
            // Height and forward speed are set directly, so the leap needs no ramp.
            motorbike.Transform.Position += Vector3.UnitY * 6;
            motorbike.rb.Velocity = motorbike.Transform.Forward * 20;
            var leaps = 0;
            game.RestUntil(() =>
            {
                // The server does the counting, so its number is copied out at each poll. The
                // comparison relies on Meet having run the callback by the time it returns.
                server.Meet(1, (all, citizen) => leaps = all.Features.Get<Stunts>().CountsOf(citizen.Role.Id).Leaps);
                return leaps > 0;
            }, () => $"The server knows of no leap; the motorbike is at {motorbike.Transform.Position}.");
            // Wait for the landing, since the caller wants smoke from tyres that touch the ground.
            game.RestUntil(() => motorbike.VehicleEngineComp.IsALLWheelGrounded() && IsHeard(motorbike));
        }

        void Destroy(Vehicle vehicle)
        {
            // The harm is done to the server's vehicle, found by the id it shares with the game's.
            // W is released only once the game shows the vehicle as dead, so the throttle is open
            // at the moment of destruction.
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
            // Only particles on objects named after a tyre count, so other smoke from the wreck
            // doesn't matter.
            return smoke.Exists(static puffs => puffs.Object.Name.StartsWith("Tyre", StringComparison.Ordinal) && puffs.Count > 0);
        }

        // Sounds only go on while they are rendered.
        bool IsHeard(Vehicle vehicle)
        {
            // The listener is placed at the vehicle, so distance can't be the reason for silence.
            Sounds.Update(vehicle.Transform.Position, System.Numerics.Quaternion.Identity);
            Sounds.Render(samples);
            return AudioManager.IsPlaying(ConfigLoader.AudioVehicleMap[vehicle.vehicleConfigId].tireNoiseSound, vehicle.Object);
        }
    }

    /// <summary>
    /// A player minimises the window while others are awaited, and still takes part. He chooses his vehicle only once, though a friend
    /// needs longer. A driver who holds the throttle from the loading screen on doesn't start before the others. Back in the city, the
    /// view stays where the mouse has turned it.
    /// </summary>
    static void Race(PlayedGame game, NearServer server, GoBetween network)
    {
        const int nightLap = 11;
        // Joining runs in the background because the game has to go on meanwhile, which Let takes
        // care of.
        var joining = Task.Run(() => server.Join("Ada"));
        Let(joining);
        using var friend = joining.Result;
        // Both players ask for the same race and accept others, so that the server can bring them
        // together.
        Let(friend.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = nightLap, CanAddOther = true }));
        StoreManager.MatchInfo.Op.Start(nightLap, takesOthers: true).Forget();
        Let(Load());
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.Match && PlayedGame.IsPlaying && !IsLoading);
        ManagerCenter.CreateInstance().ApplicationPause(true);
        game.Run(2);
        ManagerCenter.CreateInstance().ApplicationPause(false);
        game.RestUntil(IsChoosing, static () => "The race doesn't take place.");
        // A lost connection closes the choice of a vehicle, which then opens again.
        WaysOut.Cut(game);
        game.RestUntil(IsChoosing, static () => "The player can't choose a vehicle any more.");
        // With about 100 ms of delay each way, the answer to the choice comes well after the
        // click, so the game has to cope with the time between.
        network.Delay = (100, 101);
        game.RestUntil(() => game.Press("btn-start"));
        game.RestUntil(static () => !UIManager.IsOpen(PanelEnum.RentVehicle));
        network.Delay = null;
        // The friend hasn't reported ready yet, so the match is still waiting. During these five
        // seconds the game must not ask for a vehicle again.
        for (var end = Time.Now + 5; Time.Now < end; game.Step())
            Assert.False(UIManager.IsOpen(PanelEnum.MatchSuccessful), "The player has to choose a vehicle again.");
        Assert.Equal(SceneTypeEnumProto.Match, SceneManager.UniverseType);
        friend.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        Let(Load());
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.Dungeon);
        // W goes down before the player and his vehicle exist, and stays down through the start.
        Marksman.Press(Key.W, true);
        game.RestUntil(static () => PlayerManager.Controller.Alive() != null && Stroller.Vehicle != null);
        var line = Stroller.Here;
        // A stamp of 0 means that no start is set yet. Until the server's time reaches the stamp
        // the vehicle may shift by 1 m at most, and afterwards it must cover more than 10 m, which
        // shows that W was held all along.
        game.RestUntil(static () => MissionManager.editorDataHandler.RaceStartStamp is > 0 and var start
            && DayTimeManager.GetServerTimeStamp() >= start);
        Assert.InRange(Vector3.Distance(line, Stroller.Here), 0, 1);
        game.RestUntil(() => Vector3.Distance(line, Stroller.Here) > 10);

        NetCmd.StartEnterCity(new EnterCityReq());
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.City && PlayedGame.IsPlaying && !IsLoading);
        Marksman.Press(Key.W, false);
        game.Run(1);
        var yaw = Yaw;
        for (var moves = 0; moves < 20; moves++)
        {
            Devices.Feed(new InputEvent(InputKind.PointerMove) { Amount = new System.Numerics.Vector2(50, 0) });
            game.Step();
        }
        // The view gets half a second to settle before it is measured. It must have turned by more
        // than 20 degrees, and may drift by less than 1 in the next 4 s.
        game.Run(0.5);
        var turned = Yaw;
        game.Run(4);
        Assert.True(MathF.Abs(Angles.Difference(yaw, turned)) > 20 && MathF.Abs(Angles.Difference(turned, Yaw)) < 1,
            $"The mouse turns the view from {yaw} to {turned}, and 4 s later it is at {Yaw}.");

        // The friend has no game running, so this answers for her when a scene loads: once for the
        // match and once for the race.
        async Task Load()
        {
            await friend.HearWhereTo();
            await friend.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }

        // Keeps the game running until the task ends, since blocking would stop the game too.
        // GetResult then throws whatever made the task fail.
        void Let(Task task)
        {
            game.RestUntil(() => task.IsCompleted);
            task.GetAwaiter().GetResult();
        }

        static bool IsChoosing() => UIManager.TryGetPanel<UIPanel>(PanelEnum.RentVehicle, out _)
            && !UIManager.TryGetPanel<UIPanel>(PanelEnum.MatchSuccessful, out _);
    }

    /// <summary>The server teleports a player who is getting into a car. The camera comes along.</summary>
    static void LeaveOnTheWayIn(PlayedGame game, NearServer server)
    {
        var car = game.Board(server, Car, "Plane");
        // Boarding and being put out again leaves a car beside a player on foot, who can then get
        // in anew.
        server.Meet(1, static (all, citizen) => all.Features.Get<Vehicles>().PutOut(citizen));
        game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is MoveState && Stroller.Vehicle == null);
        game.Run(2);
        PlayerManager.Controller!.PlayerGetOnVehicleComp.GetOn(car, ride: false);
        // The teleport must come while he is still getting in and the camera already follows the
        // car.
        game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is GetOnCarState && FilmedPlayer.Vehicle != null);
        // The goal is 60 m from the car, so a camera that stayed behind would be far outside the 5
        // m allowed below.
        var goal = car.Transform.Position + new Vector3(0, 0.2f, 60);
        server.Teleport(goal);
        game.RestUntil(() => Vector3.Distance(Stroller.Here, goal) < 5 && !IsLoading);
        game.Run(2);
        Assert.InRange(Vector3.Distance(Engine.Drawing.Camera.Main!.Transform.Position, Stroller.Here), 0, 5);
    }

    static bool IsLoading => UIManager.TryGetPanel<UIPanel>(PanelEnum.LoadingNew, out _);

    static float Yaw => Veyra.World.Cameras.TPSCameraController.Instance.Yaw;
}
