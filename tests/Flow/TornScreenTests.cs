using Engine.Assets;

namespace FlowTests;

public class TornScreenTests
{
    /// Of the two wheels one is open at a time.
    static readonly PanelEnum[][] screens =
    [
        [PanelEnum.Social, PanelEnum.SearchFriend, PanelEnum.Career, PanelEnum.Chat, PanelEnum.PoseWheel],
        [PanelEnum.NearbyPlayers, PanelEnum.Mail, PanelEnum.AdjustControl, PanelEnum.HandheldWheel],
    ];

    static string State => $"{string.Join(' ', InputManager.CurrentModeNames)}, cursor {CursorManager.CursorVisible}, "
        + $"mouse {InputManager.CanMouseInput}, microphone {VoiceChatManager.CurInputMode}";

    [Fact]
    public void Whatever_ends_a_screen_keys_cursor_and_microphone_are_as_before()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        PlatformService.Address = line.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        game.Run(seconds: 1);
        var before = State;

        foreach (var screen in screens.SelectMany(static some => some))
        {
            Open(screen);
            UIManager.GoBack();
            AssertIsAsBefore($"{screen} closed");
        }
        foreach (var some in screens)
        {
            Array.ForEach(some, Open);
            server.Kill();
            game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is DeadState);
            game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is MoveState);
            AssertIsAsBefore("He died");

            Array.ForEach(some, Open);
            line.Pull();
            game.RestUntil(static () => NetManager.isDisconnected);
            line.PlugIn();
            game.RestUntil(static () => NetManager.IsConnected && !NetManager.isDisconnected);
            AssertIsAsBefore("The connection was lost");

            Array.ForEach(some, Open);
            server.Send(scene: SceneManager.MainSceneCfgId == 1 ? 2 : 1);
            game.RestUntil(static () => LaunchManager.GetCurrentState() is SwitchScene);
            game.RestUntil(static () => LaunchManager.GetCurrentState() is Shutdown);
            AssertIsAsBefore("He went to another scene");
        }

        void Open(PanelEnum screen)
        {
            UIManager.OpenPanel($"{screen}");
            game.RestUntil(() => IsOpen(screen));
            game.Run(seconds: 0.3);
        }

        void AssertIsAsBefore(string why)
        {
            game.RestUntil(static () => !screens.SelectMany(static some => some).Any(IsOpen) && !InputManager.IsOff);
            game.Run(seconds: 1);
            Assert.Equal($"{why}: {before}", $"{why}: {State}");
        }
    }

    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<UIPanel>(panel, out _);
}
