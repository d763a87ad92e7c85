using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using Engine.Assets;

namespace FlowTests;

/// <summary>
/// A player on foot in the city, whom several tests share, because starting the game takes longer than most of them. ./test runs the
/// classes of each folder below this one in one process. Their order doesn't matter.
/// </summary>
static class SharedGame
{
    /// <summary>Seconds after which everybody who calls a new player has done so.</summary>
    const int Calls = 190;

    const int City = 1;

    static readonly BlockingCollection<Action> parts = [];
    static PlayedGame? game;
    static NearServer server = null!;
    static GoBetween line = null!;
    static HashSet<PanelEnum> always = [];
    static Vector3 home;
    static string before = "", spoiled = "";

    /// <summary>The game belongs to the thread that has started it, while each test may have another one.</summary>
    static SharedGame() => new Thread(static () =>
    {
        foreach (var part in parts.GetConsumingEnumerable())
            part();
    }) { IsBackground = true }.Start();

    /// <summary>The connection between the game and the server.</summary>
    internal static GoBetween Line => line;

    static IEnumerable<UIPanel> Opened => WaysOut.All().Where(static panel => !always.Contains(panel.Name));

    /// <summary>
    /// Runs a test, and then brings the player back to where he was. If that is impossible, this test fails, and so do all that follow,
    /// which name it.
    /// </summary>
    internal static void Play(Action<PlayedGame, NearServer> test, [CallerMemberName] string name = "") => OnMainThread(() =>
    {
        Assert.True(spoiled == "", $"Not played, because the test '{spoiled}' has spoiled the game for all that follow.");
        spoiled = name;
        if (game == null)
            Enter();
        try
        {
            test(game!, server);
        }
        catch
        {
            // Report the fault of the test, not that of the way back.
            if (Record.Exception(ComeBack) == null)
                spoiled = "";
            throw;
        }
        ComeBack();
        spoiled = "";
    });

    static void OnMainThread(Action part)
    {
        ExceptionDispatchInfo? fault = null;
        using var isDone = new ManualResetEventSlim();
        parts.Add(() =>
        {
            try
            {
                part();
            }
            catch (Exception exception)
            {
                fault = ExceptionDispatchInfo.Capture(exception);
            }
            isDone.Set();
        });
        isDone.Wait();
        fault?.Throw();
    }

    static void Enter()
    {
        server = new NearServer();
        line = new GoBetween(server.Address);
        AppDomain.CurrentDomain.ProcessExit += static (_, _) => server.Dispose();
        PlatformService.Address = line.Address;
        game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        // A new player is called several times. Let that happen now, so that no call disturbs a test.
        for (var passed = 0; passed < Calls; passed += 10)
        {
            server.Clock.Turn(TimeSpan.FromSeconds(10));
            game.Run(0.3);
            Decline();
        }
        game.RestUntil(() => !Decline());
        EmptyHands();
        always = [.. WaysOut.All().Select(static panel => panel.Name)];
        (home, before) = (PlayerManager.PlayerTransform!.Position, WaysOut.Hold);
    }

    /// <summary>Declines a call or another question. Returns false if nobody asks anything.</summary>
    static bool Decline()
    {
        if (!InputManager.CurrentModeNames.Contains("LittlePopMode"))
            return false;
        game!.Click(Engine.Input.Key.N);
        return true;
    }

    static void EmptyHands()
    {
        NetCmd.ChangeNowHandhold(new Veyra.Protocol.ChangeNowHandholdReq { HandholdCellIndex = -1 });
        game!.RestUntil(static () => PlayerManager.Controller.Alive()?.HoldComp.Current == null);
    }

    static void ComeBack()
    {
        (line.Delay, line.Change, line.ChangeText) = (null, static (_, body) => body, static (_, answer) => answer);
        game!.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        Stroller.Rest();
        foreach (var input in new[] { InputEventId.Aim, InputEventId.Attack })
            InputManager.InputEvent.SendEvent(input, false);
        // The server knows the seat once the player is in the vehicle.
        game.RestUntil(static () => PlayerManager.Controller.Alive()?.FsmComp?.CurrentState is not GetOnCarState);
        server.Meet(1, static (running, citizen) =>
        {
            running.Features.Get<Veyra.Server.World.Missions>().GiveUp(citizen.Role.Id);
            citizen.Seat?.Free();
        });
        if (SceneManager.MainSceneCfgId != City)
            server.Send(City);
        game.RestUntil(static () => SceneManager.MainSceneCfgId == City && LaunchManager.GetCurrentState() is not SwitchScene);
        server.Heal();
        EmptyHands();
        var frames = 0;
        game.RestUntil(() =>
        {
            // A player who has died wakes up elsewhere.
            if (frames % 500 == 0 && !IsHome())
                server.Teleport(home + Vector3.UnitY * 0.05f);
            if (frames++ % 50 == 0 && !Decline() && Opened.Any())
                WaysOut.TakeBack(Opened);
            return !Opened.Any() && WaysOut.Hold == before && IsHome() && PlayerManager.Controller!.Motor.IsEnabled;
        }, static () => $"The player doesn't get back to the street: {WaysOut.Hold} instead of {before}. Open: {string.Join(' ', Opened)}");
        // The next test begins with the view over the player's shoulder, not with the direction in which this one has aimed.
        CameraManager.SwitchTarget(PlayerManager.PlayerTransform!, needTransition: false, isForce: true);

        static bool IsHome() => PlayerManager.PlayerTransform is { } body && Vector3.Distance(body.Position, home) < 3;
    }
}
