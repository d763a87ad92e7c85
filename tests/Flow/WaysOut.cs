using System.Text.Json;
using Engine.Assets;
using Engine.Input;
using Engine.Interface;
using Veyra.Base.Interface;
using Veyra.World.Interaction;
using Veyra.World.Shops;

namespace FlowTests;

/// <summary>
/// Opens every screen of the game and closes it again, or lets something interrupt the player. Afterwards he must have everything back.
/// </summary>
static class WaysOut
{
    /// <summary>Screens that belong to the start of the game, and those that need an object, a car or a match.</summary>
    static readonly string[] elsewhere =
    [
        "Loading", "LoadingGameMode", "LoadingNew", "StartScreen", "SplashScreen", "SplashAge", "SplashAnnouncement", "SplashPopUps",
        "SplashService", "ChooseServer", "Announcement", "Update", "UpdatePopUp", "RoleCreate", "RoleInformationConfirm", "PopUp", "PopUps",
        "Wasted", "LogoDisplay", "ClubSupport2", "Skip", "HeldItemBag", "HeldItemBagEntrance", "HeldItemWheel", "RaceModeCountDown",
    ];

    static PlayerController Player => PlayerManager.Controller!;

    /// <summary>
    /// Everything that a screen may change for a while: keys, cursor, camera, other players, the player's state, his phone and pad.
    /// </summary>
    internal static string Hold =>
        $"keys of {string.Join(' ', InputManager.CurrentModeNames)}, "
        + $"walks {InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled}, "
        + $"turns {InputManager.CanCameraInput}, cursor {CursorManager.CursorVisible}, {CameraManager.CurrentMode}, "
        + $"others hidden {PedManager.IsRootHidden}, {Player.Alive()?.FsmComp.CurrentState}, "
        + $"phone away {MuiPhoneTool.IsAway}, pad away {MuiPadTool.IsAway}";

    internal static void TryAll(PlayedGame game, NearServer server)
    {
        var always = All().Select(static panel => panel.Name).ToHashSet();
        var before = Hold;
        var screens = ReadScreens().ToArray();
        Assert.True(screens.Length > 40);
        var answers = new List<string>();

        // Open the screens one after the other, each between two questions, and close them step by step.
        foreach (var screen in screens)
        {
            answers.Clear();
            Ask("before");
            UIManager.OpenPanel(screen);
            Wait(() => All().Any(panel => $"{panel.Name}" == screen && panel.isShow), $"{screen} doesn't open");
            Ask("after");
            Answer(screen);
            TakeBack(Opened());
            Wait(() => Hold == before && !Opened().Any(), $"{screen} keeps something");
        }

        new Interruptions(game, server, screens, always).TryAll();

        IEnumerable<UIPanel> Opened() => All().Where(panel => !always.Contains(panel.Name));

        void Ask(string when)
        {
            var question = new Question();
            question.Ask(() => End("yes"), () => End("no"));

            void End(string answer)
            {
                question.End();
                answers.Add($"{when}: {answer}");
            }
        }

        // Answers both questions, the newer one first. In a text field, the keys are letters.
        void Answer(string screen)
        {
            if (Devices.IsTyping)
            {
                game.Click(Key.Y);
                Focus.Set(null);
            }
            game.Click(Key.Y);
            game.Click(Key.N);
            Assert.True(answers is ["after: yes", "before: no"], $"Answers with {screen}: {string.Join(", ", answers)}. {Hold}");
        }

        void Wait(Func<bool> isTrue, string fault)
        {
            for (var i = 0; i < 300 && !isTrue(); i++)
            {
                game.Step();
                if (i % 30 == 29)
                    TakeBack(Opened());
            }
            Assert.True(isTrue(), $"{fault}: {Hold} instead of {before}. Open: {string.Join(' ', Opened())}");
        }

        IEnumerable<string> ReadScreens()
        {
            var index = LoaderManager.LoadAssetAsync<TextAsset>(UIPath.UIInfoPath);
            game.RestUntil(() => index.IsCompleted);
            return JsonDocument.Parse(index.Result!.Bytes).RootElement.EnumerateArray()
                .SelectMany(static folder => folder.TryGetProperty("panels", out var panels)
                    ? panels.EnumerateArray() : default(IEnumerable<JsonElement>) ?? [])
                .Where(static panel => $"{panel.GetProperty("layer")}" is "Full" or "Pop" && $"{panel.GetProperty("root")}" == "Plane")
                .Select(static panel => $"{panel.GetProperty("name")}").Except(elsewhere);
        }
    }

    /// <summary>Interrupts a match, which must continue with everything that the player had, above all its HUD.</summary>
    internal static void TryMatch(PlayedGame game, NearServer server, bool isRevived)
    {
        PanelEnum[] hud = [PanelEnum.GameplayHud, PanelEnum.HudInGame, PanelEnum.HudShared, PanelEnum.Control, PanelEnum.VehicleHud];
        var shown = hud.Where(IsOpen).ToArray();
        var before = InMatch();
        Cut(game);
        Check("lost connection");
        if (!isRevived)
            return;
        Kill(game, server);
        Check("death");

        // A phone call may come in meanwhile, which adds a mode.
        static string InMatch() => Hold.Replace(" LittlePopMode", "");

        static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<UIPanel>(panel, out _);

        void Check(string way) => game.RestUntil(
            () => Player.Alive() != null && InMatch() == before && Array.TrueForAll(shown, IsOpen) && !IsOpen(PanelEnum.LoadingNew),
            () => $"After {way}: {InMatch()} instead of {before}. "
                + $"Missing: {string.Join(' ', shown.Where(static panel => !IsOpen(panel)))}");
    }

    /// <summary>Goes one step back. A screen that has no step back closes by itself or with its match.</summary>
    internal static void TakeBack(IEnumerable<UIPanel> opened)
    {
        if (!PopupManager.Decline() && !UIManager.GoBack())
            foreach (var panel in opened.ToArray())
                UIManager.Close(panel).Forget();
        if (MuiPhoneTool.IsOpen)
            MuiPhoneTool.TryClosePhone().Forget();
    }

    internal static void Cut(PlayedGame game)
    {
        EventManager.SendEvent(ConnectionEvents.ConnectionLost);
        game.Run(seconds: 0.5);
        EventManager.SendEvent(ConnectionEvents.ConnectionSuccess);
    }

    static void Kill(PlayedGame game, NearServer server)
    {
        server.Kill();
        game.RestUntil(static () => Player.Data!.BaseStatus!.IsDead);
        game.RestUntil(static () => Player.Alive()?.Data?.BaseStatus is { IsDead: false });
    }

    internal static IEnumerable<UIPanel> All() => UIManager.CurPanelDict[UIEnum.UIRoot.Plane].SelectMany(static panels => panels);
}
