/*
 * Takes the player through everything a car can do: delivery, radio, police news, a ride in a taxi
 * and on its roof, and a garage at home. The game plays the first account, while a second player
 * without a game sits beside him and sends requests. The server's helpers set up each scene, and
 * RestUntil then waits until the game has caught up. The steps share the car, the taxi and the
 * player's state, so each part must leave the player where the next one expects him.
 */
using Engine.Assets;
using Engine.Input;
using Veyra.Play.Driving.Garages;
using Veyra.Play.Driving.Radio;
using Veyra.Protocol;

namespace FlowTests;

public class OwnCarTests
{
    /// <summary>
    /// Read anew at each use, because the controller can be missing for a while when the scene
    /// changes.
    /// </summary>
    static PlayerController Player => PlayerManager.Controller!;

    /// <summary>
    /// Calls the player's own car, drives it and hears the station that a passenger chooses. Then rides with a driver of the city, and
    /// parks the own car in a garage.
    /// </summary>
    [Fact]
    public void A_car_is_delivered_plays_the_radio_and_parks_and_others_have_drivers()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        StreamingSceneManager.LongestWait = 1;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        // Joins only after the game is playing. The server's helpers take account 1 for the game's
        // player, and Seat below takes account 2 for this one.
        using var other = server.Join("other");

        // The garage's data must have arrived before the car is looked up in it.
        var fetched = StoreManager.Garage.Op.Fetch();
        game.RestUntil(() => fetched.IsCompleted);
        var own = StoreManager.Garage.Data.Garages[1].Spaces.Values.OfType<PersonalVehicleInfo>().Single();
        // The answer isn't awaited. What counts is that the car with this id appears in the game.
        NetCmd.CallUpVehicle(new CallUpVehicleReq { UniqueId = own.UniqueId }).Forget();
        Vehicle? car = null;
        game.RestUntil(() => VehicleManager.TryQueryWithUniqueId(own.UniqueId, out car));
        Assert.True(Vector3.Distance(car!.Transform.Position, Player.Transform.Position) < 120);
        // The garage says when the next delivery is possible.
        UIManager.Open<GaragePanel>().Forget();
        GaragePanel? garage = null;
        game.RestUntil(() => UIManager.TryGetPanel(PanelEnum.Garage, out garage));
        garage!.SetGarageCfgId(1).Forget();
        game.RestUntil(static () => Says("Bring it"));
        // A wait of 2 s makes the label count down through "Bring it in 1 s" and back to "Bring
        // it". Says compares whole texts, so the shorter label can't be mistaken for the longer
        // one.
        Player.GetComp<GlobalDataComp>()!.SetCallVehicleCDTime(2);
        game.RestUntil(static () => Says("Bring it in 1 s"));
        game.RestUntil(static () => Says("Bring it"));
        game.Click(Key.Escape);
        // The panel must be gone and input on again, or the keys below wouldn't reach the player.
        game.RestUntil(static () => !UIManager.TryGetPanel<GaragePanel>(PanelEnum.Garage, out _) && !InputManager.IsOff);

        server.Teleport(car.vehicleEnterPoints[0].Position + new Vector3(0, 0.1f, 0));
        game.RestUntil(() => Player.InteractCompNew.DrivingComp.FindSeat(car, ride: false) != null && PlayedGame.IsSeen("btn-hint"));
        // The server refuses a push over six metres at once, so this game puts the car back to where others see it.
        var stands = car.Transform.Position;
        car.Transform.Position += car.Transform.Forward * 6;
        game.RestUntil(() => Vector3.Distance(car.Transform.Position, stands) < 0.3f,
            () => $"The car is {Vector3.Distance(car.Transform.Position, stands)} m away from its place.");
        // Getting on may already be over when the condition is checked, so having left the walking
        // state counts as well.
        game.ClickUntil(static () => Player.PlayerGetOnVehicleComp.IsGettingOn || Player.FsmComp.CurrentState is not MoveState);
        game.RestUntil(static () => Player.FsmComp.CurrentState is DrivingCarState && RadioManager.Station != null,
            static () => $"The player's state is {Player.FsmComp.CurrentState}, the station is {RadioManager.Station?.name}.");
        Assert.Contains(LocalizationManager.GetString(car.VehicleConfig.modelName), UIManager.RootView.Walk().OfType<MLabelPro>()
            .Single(static label => label.Name == "txtpro-vehicleName").value);
        HearThePolice(game);
        Assert.Equal(car.Data!.VehicleStatus!.AudioRadioCfgId, RadioManager.Station!.id);
        Assert.True(PlayedGame.IsSeen("gp-radio"), "The driver doesn't read how to change the station.");
        // The server seats the other player directly, since he has no game to walk him to the
        // door. Seat 0 is the driver's.
        server.Seat(account: 2, car.NetId, seat: 1);
        // Stations run from 1 to 12 and start over: 3 leads to 4, and 12 leads to 1. The result
        // always differs from the present station, so the wait below can't succeed too early.
        var next = RadioManager.Station.id % 12 + 1;
        other.Tell(SceneCmd.ChangeVehicleAudio, new ChangeVehicleAudioReq { AudioId = next });
        game.RestUntil(() => RadioManager.Station?.id == next);
        // Station 99 doesn't exist and must change nothing. The driver's next choice therefore
        // still counts from the passenger's station: if that was 12, it is now 1.
        other.Tell(SceneCmd.ChangeVehicleAudio, new ChangeVehicleAudioReq { AudioId = 99 });
        RadioManager.ChooseNext();
        game.RestUntil(() => RadioManager.Station?.id == next % 12 + 1);

        var (entity, from) = server.SendChauffeur(car.Transform.Position);
        Vehicle? taxi = null;
        // The query fills in taxi, which the steps below use, so it must succeed before the state
        // is read.
        game.RestUntil(() => VehicleManager.TryQuery(entity, out taxi)
            && taxi.VehicleNetTransformComp.MarkerState == VehicleNetMarkerState.LocalNpc,
            () => $"The taxi's state is {taxi?.VehicleNetTransformComp.MarkerState}, its driver {taxi?.Driver}.");
        // Over 60 m from the kerb shows that the taxi really drives and isn't just standing there
        // with a driver.
        game.RestUntil(() => Vector3.Distance(taxi!.Transform.Position, from) > 60,
            () => $"The taxi is at {taxi!.Transform.Position}, {Vector3.Distance(taxi.Transform.Position, from)} m from its start.");
        Assert.True(taxi!.Driver is MonsterController { FsmComp.CurrentState: HumanDrivingSubState } driver
            && Vector3.Distance(driver.Transform.Position, taxi.Transform.Position) < 2, $"The taxi's driver is {taxi.Driver}.");
        // The server knows the car's place, too.
        Assert.True(Vector3.Distance(server.PlaceOf(entity), taxi!.Transform.Position) < 8);

        // The player rides along, climbs onto the roof, and leans over until he falls.
        server.Halt(entity);
        // Halt sends the taxi to its own place, but it needs time to slow down. The door's
        // position is read next and would be out of date if the car still moved.
        game.RestUntil(() => taxi.speed < 0.5f);
        server.Teleport(taxi.vehicleEnterPoints[1].Position + new Vector3(0, 0.1f, 0));
        game.RestUntil(() => Player.FsmComp.CurrentState is MoveState
            && Player.InteractCompNew.DrivingComp.FindSeat(taxi, ride: true) != null);
        game.Run(1.2);
        // Counts the checks, not seconds. The input is sent at the first check and at every 200th
        // after it, but only while the player is still walking, so that getting in isn't
        // disturbed.
        var frame = 0;
        game.RestUntil(() =>
        {
            // Press again if nothing has happened.
            if (frame++ % 200 == 0 && Player.FsmComp.CurrentState is MoveState)
                EventManager.SendEvent(DrivingEvents.PlayerGetOnCarRideInput);
            return Player.FsmComp.CurrentState is PassengerCarState;
        }, () => $"The player's state is {Player.FsmComp.CurrentState}, "
            + $"{Vector3.Distance(Player.Transform.Position, taxi.Transform.Position)} m from the taxi at {taxi.Transform.Position}, "
            + $"whose speed is {taxi.speed}.");
        // The driver has waited for the player.
        game.RestUntil(() => taxi.Data!.PathInfo!.CurrentDrivingAction == 0);
        game.Run(1.2);
        game.Click(Key.E);
        game.RestUntil(static () => Player.FsmComp.CurrentState is SurfCarState,
            () => $"The player's state is {Player.FsmComp.CurrentState}, the roof is at {SurfCarState.RoofOf(taxi)}.");
        game.Run(0.5);
        // The height is measured from the taxi's origin, so 1 to 2 m means that he is on the roof
        // and neither in a seat nor on the ground.
        Assert.InRange(Player.Transform.Position.Y - taxi.Transform.Position.Y, 1, 2);
        // The same key leads back inside. The third press below takes him up again for the fall.
        game.Click(Key.E);
        game.RestUntil(static () => Player.FsmComp.CurrentState is PassengerCarState);
        game.Run(0.5);
        game.Click(Key.E);
        game.RestUntil(static () => PlayedGame.IsSeen("vec-dial"));
        // The key stays down until he falls, since leaning takes time. It must be let go
        // afterwards, or he would keep walking sideways.
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.D));
        game.RestUntil(static () => Player.FsmComp.CurrentState is FallOffSurfCarState);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.D));
        game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState);

        // The player buys a home with a garage, drives in, gets out, and drives out again.
        const int home = 3, city = 1;
        // The amount is in hundredths, so he gets 10,000 yuan.
        server.Earn(10_000_00);
        NetCmd.BuyHouse(new BuyHouseReq { CfgId = home }).Forget();
        game.RestUntil(static () => StoreManager.House.Data.OwnHouseIds.Contains(home));
        // Park frees the seats, moves the car to the kerb nearest the home's door and seats the
        // player as driver. The game must show all this and have finished the teleport before he
        // can drive in.
        server.Park(own.UniqueId, home);
        game.RestUntil(() => Player.IsDrivingCarAsDriver && Player.FsmComp.CurrentState is DrivingCarState
            && !TeleportToPointManager.IsTeleporting(),
            static () => $"The player's state is {Player.FsmComp.CurrentState}.");
        NetCmd.DriveToPossession(new DriveToPossessionReq { PossessionCfgId = home }).Forget();
        RestUntilIn(2);
        // The car is looked up again because the steps below need the one in this scene, not the
        // one from the city.
        game.RestUntil(() => VehicleManager.TryQueryWithUniqueId(own.UniqueId, out car) && Player.Transform.Position.X < -10,
            static () => $"The player is at {Player.Transform.Position}, beside {VehicleManager.VehiclesList.Count} vehicles.");
        game.Run(1);
        // Here the game moves the player itself, without the server's teleport.
        Player.Motor.SetPosition(car!.vehicleEnterPoints[0].Position + new Vector3(0, 0.05f, 0));
        game.RestUntil(() => Player.InteractCompNew.DrivingComp.FindSeat(car, ride: false) != null && PlayedGame.IsSeen("btn-hint"));
        game.Run(0.6);
        game.Click(Key.F);
        game.RestUntil(static () => Player.FsmComp.CurrentState is DrivingCarState,
            static () => $"The player's state is {Player.FsmComp.CurrentState}.");
        game.Run(1.5);
        // The key is held across the change of scene, since driving out is what causes it.
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        RestUntilIn(city);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));
        // Being back in the city isn't enough: he must still sit at the wheel of his own car, with
        // the main display shown, before the key hints are read.
        game.RestUntil(() => Player.FsmComp.CurrentState is DrivingCarState
            && VehicleManager.TryQueryWithUniqueId(own.UniqueId, out car) && car.Driver == Player && MuiPanelOpenTool.IsMainHudShown,
            static () => $"The player's state is {Player.FsmComp.CurrentState}.");
        game.Run(0.2);
        Assert.True(PlayedGame.IsRead("Settings") && !PlayedGame.IsRead("Phone"), "The driver reads that Esc opens the phone.");

        // Needs the exact text on a label that is also visible.
        static bool Says(string words) => UIManager.RootView.Walk().OfType<MLabel>()
            .Any(label => label.text == words && PlayedGame.IsSeen(label));

        // The scene's number alone could match too early, so the launch must also have reached its
        // last state and the player must exist again.
        void RestUntilIn(int scene) => game.RestUntil(() => SceneManager.MainSceneCfgId == scene
            && LaunchManager.GetCurrentState() is Veyra.Play.Start.Shutdown && PlayerManager.Controller.Alive() != null,
            static () => $"The player is in scene {SceneManager.MainSceneCfgId}, at {PlayerManager.PlayerTransform?.Position}.");
    }

    /// <summary>The player has run somebody down, escapes, and is then wanted for a shot.</summary>
    static void HearThePolice(PlayedGame game)
    {
        // Collects the news in the order it comes. The subscription has to precede the first
        // crime.
        var news = new List<PoliceNews>();
        EventManager.Subscribe(PlayerEvents.PoliceNewsChanged, news.Add);
        var chase = DefaultWorldUtils.DefaultWorld!.System<CitySim.Police.ChaserController>();
        // The first crime is reported as an event, the second starts a chase directly. Each must
        // bring its own news and then GotAway, which makes four entries.
        foreach (var crime in new Action[]
        {
            static () => MetrovaEvent.SendEvent(CitySim.Core.CityEvents.PedestrianDied, default, (int)CitySim.Damage.FactionType.Player),
            chase.StartChase,
        })
        {
            crime();
            game.RestUntil(static () => IsWanted);
            chase.StopChasing();
            // He must be free of the first crime before the second, or the wait for being wanted
            // would succeed at once.
            game.RestUntil(static () => !IsWanted);
        }
        // Both uses of news.Add give delegates with the same target and method, which compare as
        // equal.
        EventManager.Unsubscribe(PlayerEvents.PoliceNewsChanged, news.Add);
        Assert.Equal([PoliceNews.RanSomebodyDown, PoliceNews.GotAway, PoliceNews.Chase, PoliceNews.GotAway], news);
    }

    /// <summary>
    /// False as well while there is no player or no wanted data.
    /// </summary>
    static bool IsWanted => DataManager.Player?.WantedStatusData is { WantedStatusLevel: > 0 };
}
