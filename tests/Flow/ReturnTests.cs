using CitySim.Core;
using CitySim.Police;
using Engine.Assets;
using Engine.Input;
using ServerTests;
using Veyra.Protocol;

namespace FlowTests;

public class ReturnTests
{
    const int Car = 1, Boat = 11, Helicopter = 13;

    static Vector3 Place => PlayerManager.PlayerTransform!.Position;

    static float Turn => PlayerManager.PlayerTransform!.WorldAngles.Y;

    static bool IsTold => UIManager.TryGetPanel<Veyra.Play.Start.ReconnectPanel>(PanelEnum.Reconnect, out _);

    /// <summary>After each interruption the player reads that the connection is lost, waits or chooses, and is back.</summary>
    [Fact]
    public void A_player_stands_where_he_stood_after_any_interruption()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        PlatformService.Address = line.Address;
        using var ada = server.Join("Ada");
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server };
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        var start = Place;
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        game.RestUntil(() => Vector3.Distance(start, Place) > 4, () => $"{start} {Place} {PlayerManager.Controller!.FsmComp.CurrentState}");
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.A));
        game.Run(seconds: 0.4);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.A));
        game.Run(seconds: 2);
        var (place, turn) = (Place, Turn);
        Assert.InRange(MathF.Abs(MathF.Sin(turn * MathF.PI / 180)), 0.7f, 1);

        // The server restarts. The player is the first to return, and gets the number of another player whom he still sees.
        game.RestUntil(static () => PedManager.PedList.Count == 1);
        var number = PedManager.PedList.Keys.Single();
        server.Stop();
        game.RestUntil(() => IsTold);
        server.StartAgain();
        AssertIsBack();
        Assert.Equal(number, DataManager.PlayerEntityId);
        Assert.Same(PlayerManager.Controller, NetEntityManager.Query(number));

        // The server stays down, so the game asks the player, who wants to continue. Meanwhile the game tries to send a report.
        server.Stop();
        LogUploader.Flush().Forget();
        game.RestUntil(() => game.Message != null);
        Assert.Contains("Can't reach the server.", game.Message);
        server.StartAgain();
        game.Press("btn-confirm");
        AssertIsBack();

        // The connection drops without notice, and works again before the player has answered.
        line.Pull();
        game.RestUntil(() => IsTold);
        game.RestUntil(() => game.Message != null);
        line.PlugIn();
        game.RestUntil(() => NetManager.isWaitingForReconnect);
        game.Press("btn-confirm");
        AssertIsBack();

        // The machine sleeps for a minute, and the server disconnects the player.
        game.Sleep(seconds: 61);
        game.RestUntil(() =>
        {
            // Turn the clock repeatedly, since a message that was still on its way counts as a sign of life.
            server.Clock.Turn(TimeSpan.FromSeconds(61));
            return IsTold;
        });
        AssertIsBack();

        // The player minimises the window for a while.
        Minimise();
        AssertIsBack();
        line.Pull();
        game.RestUntil(() => IsTold);
        line.PlugIn();
        AssertIsBack();

        // The line goes silent again while the game returns, which the game must notice before the requests expire.
        Minimise();
        game.RestUntil(static () => NetManager.IsConnected);
        line.Pull();
        var silentSince = Time.Now;
        game.RestUntil(static () => !NetManager.IsConnected);
        Assert.InRange(Time.Now - silentSince, 0, 6);
        line.PlugIn();
        AssertIsBack();

        // The player doesn't wait, but leaves and comes back later.
        line.Pull();
        game.RestUntil(() => IsTold);
        game.RestUntil(() => UIManager.Open<Veyra.Play.Settings.SettingsPanel>().IsCompleted);
        LaunchManager.Leave();
        line.PlugIn();
        game.GoOnUntil(() => PlayedGame.IsSeen("btn-continue"), upTo: "btn-continue");
        Assert.False(IsTold || UIManager.TryGetPanel<UIPanel>(PanelEnum.Settings, out _));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        Assert.True(Vector3.Distance(place, Place) < 0.3f, $"{place} {Place}");
        game.RestUntil(static () => !InputManager.IsOff);
        // The camera must be behind the player, who must still face the same way.
        Assert.Equal((turn, turn), (Turn, Veyra.World.Cameras.TPSCameraController.Instance.Yaw), Near);
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.S));
        game.RestUntil(() => Vector3.Distance(place, Place) > 2);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.S));

        // The server lets the player get out of a car.
        game.Board(server, Car, "Plane", account: 2);
        server.Meet(2, static (_, citizen) => citizen.Session.Push(SceneCmd.LetEntityParkingOffVehicle,
            new LetEntityParkingOffVehicleReq { EntityId = citizen.Entity }));
        game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is GetOffStateBase);
        game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is MoveState);

        // The connection breaks while the player gets out of a car. He stays out.
        game.Board(server, Car, "Plane", account: 2);
        game.Run(seconds: 1);
        game.ClickUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is GetOffStateBase);
        Minimise();
        game.RestUntil(IsBack);
        game.Run(seconds: 4);
        Assert.Null(Stroller.Vehicle);

        foreach (var (kind, parked, lift) in new[] { (Car, "Plane", 0), (Boat, "Boat", 0), (Helicopter, "Plane", 150) })
        {
            var vehicle = game.Board(server, kind, parked, account: 2);
            vehicle.Transform.Position += Vector3.UnitY * lift;
            game.Run(seconds: 2);
            // A helicopter falls until its rotor turns fast enough, and then hovers.
            game.RestUntil(() => vehicle.speed < 5, () => $"The vehicle moves at {vehicle.speed} km/h at {vehicle.Transform.Position}.");
            var (entity, left, health) = (vehicle.NetId, vehicle.Transform.Position, Health());
            Minimise();
            game.RestUntil(IsBack);
            game.RestUntil(() => Stroller.Vehicle?.NetId == entity,
                () => $"After the return from vehicle {kind}, the player's state is {PlayerManager.Controller!.FsmComp.CurrentState}.");
            var (highest, lowest, tilt) = (0f, 0f, 1f);
            for (var frame = 0; frame < 100; frame++)
            {
                game.Step();
                var back = Stroller.Vehicle!.Transform;
                highest = MathF.Max(highest, back.Position.Y - left.Y);
                lowest = MathF.Min(lowest, back.Position.Y - left.Y);
                tilt = MathF.Min(tilt, back.Up.Y);
            }
            Assert.True(highest < 1 && lowest > (lift > 0 ? -5 : -1) && tilt > 0.9f && Vector3.Distance(Stroller.Here, left) < 15
                && Health() == health, $"Vehicle {kind} was at {left} and is at {Stroller.Here}, moved by {lowest} to {highest} m, "
                + $"upright by {tilt}. The player's health was {health} and is {Health()}.");
        }

        // The pilot stays away until the server has given the seat away.
        Minimise(server.Clock);
        game.RestUntil(IsBack);
        game.Run(seconds: 3);
        Assert.True(PlayerManager.Controller!.FsmComp.CurrentState is MoveState && Place.Y < 1 && Health() > 99,
            $"The pilot is at {Place}, in the state {PlayerManager.Controller.FsmComp.CurrentState}, with a health of {Health()}.");

        // During an arrest, the player minimises the window for a moment, minimises it for a long time, and leaves the game. Each time he
        // is at the police station in the end.
        foreach (var interrupt in (Action[])[() => Minimise(), () => Minimise(seconds: 12), Leave])
        {
            server.Meet(2, (_, citizen) => citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, place)));
            game.RestUntil(() => Vector3.Distance(place, Place) < 1 && IsFree());
            Arrest();
            interrupt();
            game.RestUntil(IsBack);
            game.RestUntil(IsAtStation, () => $"{Place} {InputManager.CurrentModeNames.Last()} {CameraManager.CurrentMode}");
            game.RestUntil(IsFree, () => $"{InputManager.CurrentModeNames.Last()} {CameraManager.CurrentMode}");
        }

        // The player dies during an arrest. The hospital lets him go, and nobody takes him to the police afterwards.
        Arrest();
        server.Meet(2, static (_, citizen) => citizen.Vitals.Hurt(new(Veyra.Server.World.HarmKind.Fall, double.MaxValue)));
        game.RestUntil(static () => DataManager.Player is { BaseStatus.IsDead: true });
        game.RestUntil(static () => DataManager.Player is { BaseStatus.IsDead: false } && !InputManager.IsOff
            && !UIManager.TryGetPanel<UIPanel>(PanelEnum.LoadingNew, out _));
        var hospital = Place;
        game.Run(seconds: 6);
        Assert.InRange(Vector3.Distance(hospital, Place), 0, 1);

        // A teleport with the chat open.
        Veyra.Play.Social.Chat.ChatPanel? chat = null;
        UIManager.Open<Veyra.Play.Social.Chat.ChatPanel>().Forget();
        game.RestUntil(() => UIManager.TryGetPanel(PanelEnum.Chat, out chat));
        StoreManager.TextChat.Op.SendWorldMsg("Hello!");
        game.RestUntil(() => chat!.View.chatDetailScrollView.Count == 1);
        server.Meet(2, static (_, citizen) => citizen.Session.Push(Veyra.Protocol.SceneCmd.TeleportToPointNtf,
            citizen.Scene.Teleport(citizen, citizen.Role.Place)));
        game.Run(seconds: 3);
        Assert.Equal(1, chat!.View.chatDetailScrollView.Count);

        double Health()
        {
            var health = 0.0;
            server.Meet(2, (_, citizen) => health = citizen.Vitals.Health);
            return health;
        }

        void Arrest()
        {
            DefaultWorldUtils.DefaultWorld!.System<ChaserController>()!.StartChase();
            game.RestUntil(static () => DataManager.Player is { WantedStatusData.WantedStatusLevel: > 0 });
            MetrovaEvent.SendEvent(CityEvents.PlayerCaught);
            game.Run(seconds: 2);
        }

        void Leave()
        {
            LaunchManager.Leave();
            game.GoOnUntil(() => PlayedGame.IsSeen("btn-continue"), upTo: "btn-continue");
            game.GoOnUntil(() => PlayedGame.IsPlaying);
        }

        static bool IsFree() => !InputManager.IsOff && CameraManager.CurrentMode == Veyra.World.Cameras.CameraMode.ThirdPerson
            && !PlayerManager.PlayerArrestFsm.IsArrested;

        bool IsAtStation()
        {
            const int station = 6;
            var isThere = false;
            server.Meet(2, (all, citizen) => isThere = all.Tables.StaticLocation.Values.Any(location =>
                location.icon == station && Vector3.Distance(location.position, Place) < 10));
            return isThere;
        }

        void Minimise(TurningClock? longer = null, double seconds = 2)
        {
            ManagerCenter.CreateInstance().ApplicationPause(true);
            game.Run(seconds);
            longer?.Turn(TimeSpan.FromSeconds(40));
            Assert.False(NetManager.IsConnected);
            ManagerCenter.CreateInstance().ApplicationPause(false);
        }

        static bool IsBack() => NetManager.IsConnected && !NetManager.isDisconnected && !IsTold;

        static bool Near((float, float) a, (float, float) b) => Math.Abs(a.Item1 - b.Item1) < 5 && Math.Abs(a.Item2 - b.Item2) < 5;

        void AssertIsBack()
        {
            game.RestUntil(IsBack);
            Assert.True(Vector3.Distance(place, Place) < 0.3f, $"{place} {Place}");
            Assert.Null(game.Message);
        }
    }
}
