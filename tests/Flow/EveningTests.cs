/*
 * Plays through an evening in one game against a local server: a paid mission, a visit to the club
 * and a race, in this order. The constructor brings the game to the point where the player has
 * control and notes his input modes; the club and the race compare with them at their end, so a
 * mode left behind fails the test. Each stage moves the player by teleporting him on the server,
 * then waits until the client shows the result before it presses the next key or button. The
 * stages share the server, the game and the player's money and place.
 */
using Engine.Assets;
using Engine.Input;
using Veyra.Config;
using Veyra.Play.Activities;
using Veyra.Protocol;

namespace FlowTests;

/// <summary>A mission, a visit to the club and a race, one after the other.</summary>
public class EveningTests
{
    /// <summary>
    /// Key of the mission, used for its ring in the client as well as for its areas on the server.
    /// </summary>
    const int BlueLight = 3;

    /// <summary>
    /// Input modes before the first stage, as the measure for the later ones.
    /// </summary>
    readonly string spirit;
    /// <summary>
    /// Created before the constructor's body runs, which needs its address to start the game.
    /// </summary>
    readonly NearServer server = new();
    readonly PlayedGame game;

    public EveningTests()
    {
        PlatformService.Address = server.Address;
        StreamingSceneManager.LongestWait = 1;
        game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        // The modes must be noted only after this one is gone. Otherwise the later comparisons
        // would expect it.
        game.RestUntil(static () => !InputManager.CurrentModeNames.Contains("DisableAllMode"));
        spirit = Spirit;
    }

    /// <summary>Input modes of the player, without that of a phone call, which may come in at any time.</summary>
    static string Spirit => string.Join(" ", InputManager.CurrentModeNames.Where(static mode => mode != "LittlePopMode"));

    static PlayerController Player => PlayerManager.Controller!;

    /// <summary>A single test, since starting the game takes long.</summary>
    [Fact]
    public void A_player_can_play_a_mission_visit_the_club_and_race()
    {
        // Disposes the server at the end, even if a stage fails.
        using var _ = server;
        Earn();
        SeeShow();
        Race();
    }

    /// <summary>Plays a mission: enters its ring, starts it, fetches the bag, brings it away and is paid.</summary>
    void Earn()
    {
        game.RestUntil(static () => MissionManager.entrancePrefab.ContainsKey(BlueLight), static () => "The mission has no ring.");
        Go(MissionManager.entrancePrefab[BlueLight].Position);
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint"));
        game.Click(Key.E);
        game.RestUntil(static () => PlayedGame.IsSeen("btn-startTask"));
        game.Run(0.5);
        // Repeats the press until the button accepts it.
        game.RestUntil(() => game.Press("btn-startTask"));
        // Skip the film.
        game.RestUntil(static () => CutSceneManager.IsPlaying);
        game.Run(0.3);
        game.Click(Key.Escape);
        game.RestUntil(static () => PlayedGame.IsRead("Take the medical bag"));
        game.RestUntil(static () => PlayedGame.IsSeen("txtpro-amount"), static () => "The mission's clock isn't shown.");
        // Single also checks that the mission has laid out exactly one thing to find.
        var bag = server.Finds().Single();
        // The server knows the bag before the client does, so wait until the client has an object
        // to walk to.
        game.RestUntil(() => NetObjectManager.Query(bag) != null);
        Go(NetObjectManager.Query(bag)!.Transform.Position);
        game.RestUntil(static () => PlayedGame.IsSeen("btn-itemHint"));
        game.Click(Key.F);
        game.RestUntil(static () => PlayedGame.IsRead("Bring it to the plane at the City Airfield"));
        // Read before the delivery, so that any rise afterwards is the pay.
        var money = MoneyManager.GetMoneyInt();
        Go(server.AreaOf(BlueLight, 0));
        game.RestUntil(static () => PlayedGame.IsRead("The pilot waits at the other plane"));
        // Waits for the start of the dialogue before its end, since "not playing" is also true
        // before it begins.
        game.RestUntil(static () => MissionDialogueManager.IsPlay);
        game.RestUntil(static () => !MissionDialogueManager.IsPlay);
        Go(server.AreaOf(BlueLight, 1));
        // The mission must bring both money and experience.
        game.RestUntil(() => MoneyManager.GetMoneyInt() > money && DataManager.Player!.StatisticsInfo!.RoleExp > 0,
            () => $"The player still has {MoneyManager.GetMoneyInt()} yuan at {Player.Transform.Position}.");
        game.RestUntil(static () => MissionManager.curMissionCfg == null && !PlayedGame.IsSeen("txtpro-goal"));
        // Once the player can walk and has earned something, a hint tells him where to find more work.
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        game.Run(2);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));
        game.RestUntil(static () => PlayedGame.IsRead("to see who has work, what it pays, and which homes are for sale"),
            static () => $"The hint is {Veyra.Play.Tips.NoviceManager.CurrentTipEvent}.");
        // The hint must not return after the map.
        game.ClickUntil(static () => IsOpen(PanelEnum.Map), Key.M);
        game.RestUntil(static () => Veyra.Play.Tips.NoviceManager.CurrentTipEvent is not Veyra.Play.Tips.WorkTip);
        game.ClickUntil(static () => !IsOpen(PanelEnum.Map), Key.Escape);
        // Nor may it come at all once the player has found the map by himself.
        Veyra.Play.Tips.NoviceManager.NoviceProgress.WorkTip = false;
        // The condition is checked again and again, so the text is looked for during the whole
        // wait. The wait ends when the game itself sets the flag again.
        game.RestUntil(static () =>
        {
            Assert.False(PlayedGame.IsRead("to see who has work, what it pays, and which homes are for sale"));
            return Veyra.Play.Tips.NoviceManager.NoviceProgress.WorkTip;
        });

        void Go(Vector3 place)
        {
            server.Teleport(place + Vector3.UnitY * 0.05f);
            // The teleport starts on the server, so wait until the client's player has arrived,
            // too.
            game.RestUntil(() => Vector3.Distance(Player.Transform.Position, place) < 1.5f,
                () => $"The player is at {Player.Transform.Position}, not at {place}.");
            game.Run(0.3);
        }
    }

    void SeeShow()
    {
        var (_, stage, turn) = server.Find("Dancer");
        // Turns offsets from the dancer's view into the world's. With a turn of 0, the player
        // below is placed 0.4 along X and 1.9 along Z from her.
        var ahead = Angles.ToRotation(new Vector3(0, turn, 0));
        // The tips and the visit cost money, and the mission's pay alone might not be enough.
        server.Meet(1, static (running, citizen) => running.Features.Get<Veyra.Server.World.Ledger>().Earn(citizen, 900_00));
        server.Teleport(stage + Vector3.Transform(new Vector3(0.4f, 0, 1.9f), ahead));
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint") && !IsOpen(PanelEnum.LoadingNew),
            () => $"There is no dancer at {Player.Transform.Position}.");
        game.Run(0.4);
        game.ClickUntil(static () => IsOpen(PanelEnum.ClubSupport));
        game.RestUntil(static () => PlayedGame.IsSeen("btn-tipBig"));
        for (var tips = 0; tips < 2; tips++)
        {
            // Read anew for each tip, so that each one must lower the balance by itself.
            var before = MoneyManager.GetMoneyInt();
            game.Run(0.4);
            Press("btn-tipBig");
            game.RestUntil(() => MoneyManager.GetMoneyInt() < before);
            game.RestUntil(static () => PlayedGame.IsSeen("btn-tipBig"));
        }
        game.Click(Key.Escape);
        game.RestUntil(static () => !IsOpen(PanelEnum.ClubSupport) && Player.FsmComp.CurrentState is MoveState);
        Assert.Equal(spirit, Spirit);

        server.Teleport(stage + Vector3.Transform(new Vector3(3.05f, -0.2f, -1.2f), ahead));
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint") && !IsOpen(PanelEnum.LoadingNew));
        game.Run(0.4);
        game.ClickUntil(static () => IsOpen(PanelEnum.ClubChooseDancer));
        game.Run(0.4);
        Press("btn-confirm");
        game.RestUntil(static () => ClubVisit.IsOn && PlayedGame.IsSeen("btn-switchView"));
        // Place during the visit. Afterwards the player must stand more than a metre from it,
        // which shows that the visit has let go of him.
        var cameBy = Player.Transform.Position;
        game.RestUntil(static () => PlayedGame.IsSeen("btn-action1"));
        Press("btn-action1");
        game.Run(1);
        game.Click(Key.Escape);
        game.RestUntil(static () => !ClubVisit.IsOn && !IsOpen(PanelEnum.ClubSupport) && Player.FsmComp.CurrentState is MoveState);
        game.Run(1.5);
        Assert.True(Vector3.Distance(Player.Transform.Position, cameBy) > 1);
        Assert.Equal((spirit, CameraMode.ThirdPerson), (Spirit, CameraManager.CurrentMode));
    }

    void Race()
    {
        server.Teleport(ConfigLoader.DungeonEntranceMap[2].position + new Vector3(0, 0.1f, 0));
        game.RestUntil(static () => IsOpen(PanelEnum.HudMissionEntry) && PlayedGame.IsSeen("btn-hint"));
        game.Run(0.4);
        game.ClickUntil(static () => IsOpen(PanelEnum.ModeSelect));
        game.Run(0.5);
        Press("btn-select");
        // The player waits in the hall until others join or the time is up.
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.Match
            && PlayedGame.IsSeen("txt-modeIntro") && !IsOpen(PanelEnum.LoadingNew));
        // The hall has a map; the race itself has none.
        game.RestUntil(static () => PlayedGame.IsRead("Map"));
        // Turns the server's clock on, so that the time in the hall runs out without the test
        // waiting for it.
        server.Clock.Turn(TimeSpan.FromSeconds(11));
        game.RestUntil(static () => IsOpen(PanelEnum.RentVehicle) && !IsOpen(PanelEnum.MatchSuccessful));
        game.Run(0.5);
        Press("btn-start");
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.Dungeon
            && PlayedGame.IsPlaying && IsOpen(PanelEnum.GameplayHud)
            && !IsOpen(PanelEnum.LoadingNew), static () => $"The scene is {SceneManager.UniverseType}.");
        game.RestUntil(static () => DataManager.Player is { PersonStatus.IsDriving: true }
            && Player.FsmComp.CurrentState is DrivingCarState,
            static () => $"The player isn't in his car; his state is {Player.FsmComp.CurrentState}.");
        // Until the stamp is set it is 0, and the comparison with the server's time below would be
        // true at once.
        game.RestUntil(static () => MissionManager.editorDataHandler.RaceStartStamp > 0);
        Assert.False(PlayedGame.IsRead("Map"));
        // A notification must not cover the race's clock.
        MuiUtil.ShowNotification("#新信提示", true);
        game.Run(0.3);
        var clock = UIManager.RootView.Find("widget-RaceInformation")!;
        // Y grows downwards. If the clock's lower edge is at 120, the notification must begin at
        // 120 or further down.
        Assert.True(UIManager.RootView.Find("widget-notification")!.WorldBox.Y >= clock.WorldBox.Bottom);
        // The countdown holds the player's keys until the start.
        game.RestUntil(static () => DayTimeManager.GetServerTimeStamp() > MissionManager.editorDataHandler.RaceStartStamp
            && !IsOpen(PanelEnum.RaceModeCountDown));
        WaysOut.TryMatch(game, server, isRevived: true);
        // A player who wrecks his car gets another one.
        var wreck = DataManager.Player!.PersonStatus!.DriveVehicleId;
        // Hurts the car on the server with more than any car can bear. The player must be seated,
        // or there is no vehicle to reach.
        server.Meet(1, static (_, citizen) =>
            citizen.Seat!.Vehicle.Vitals.Hurt(new Veyra.Server.World.Harm(Veyra.Server.World.HarmKind.Crash, double.MaxValue)));
        game.RestUntil(() => DataManager.Player is { PersonStatus: { IsDriving: true } status }
            && status.DriveVehicleId != wreck && Player.FsmComp.CurrentState is DrivingCarState
            && !IsOpen(PanelEnum.LoadingNew), static () => $"The player's state is {Player.FsmComp.CurrentState}.");
        game.ClickUntil(static () => IsOpen(PanelEnum.SettingsPopUp), Key.Escape);
        game.Run(0.5);
        Press("btn-abandonGame");
        game.RestUntil(static () => PopupManager.IsAnyPopupShowing);
        // Gives up on the server while the question is still open, so the client has to close the
        // question and the menu by itself.
        server.Meet(1, static (running, citizen) => running.Features.Get<Veyra.Server.World.Runs>().GiveUp(citizen.Role.Id));
        // A player who gives up sees no ranking, and returns to the city, even if he dies meanwhile. Neither the menu nor its question may
        // cover the pages.
        game.RestUntil(static () => IsOpen(PanelEnum.FinishBanner) && !PopupManager.IsAnyPopupShowing);
        // The banner is open for three seconds. In real time, the server's message arrives before its end.
        game.FrameRate = 50;
        // The player dies while the banner is open. The banner must survive the change to the dead
        // state.
        server.Kill();
        game.RestUntil(static () => Player.FsmComp.CurrentState is DeadState);
        Assert.True(IsOpen(PanelEnum.FinishBanner));
        game.FrameRate = 0;
        // Escape must not bring up the menu over the pages at the end of the race.
        game.Click(Key.Escape);
        Assert.False(IsOpen(PanelEnum.SettingsPopUp));
        // Being in the city isn't enough: the loading screen must be gone and the usual display
        // back before modes and camera are compared.
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.City
            && PlayedGame.IsPlaying && !IsOpen(PanelEnum.LoadingNew) && IsOpen(PanelEnum.HudDefault));
        game.Run(1);
        Assert.Equal((spirit, CameraMode.ThirdPerson), (Spirit, CameraManager.CurrentMode));
    }

    /// <summary>
    /// Tries only once and fails at once, so callers first wait until the button is there.
    /// </summary>
    void Press(string button) => Assert.True(game.Press(button), $"{button} can't be pressed.");

    /// <summary>
    /// A panel may still exist without being open, so its own flag is asked, too.
    /// </summary>
    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<Veyra.Base.Interface.UIPanel>(panel, out var open) && open!.isOpen;
}
