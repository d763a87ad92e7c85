/*
 * Plays a game against a local server and checks what the Escape key closes, counting which of a
 * fixed set of screens are open. First the screens are stacked and taken down one press at a time,
 * then questions are answered by button and by key, and last WaysOut tries its own cases in the
 * same game. The steps build on each other: each one expects the screens of the one before to be
 * gone.
 */
using Engine.Assets;
using Engine.Input;

namespace FlowTests;

public class EscapeTests
{
    static readonly PanelEnum[] screens = [PanelEnum.Map, PanelEnum.Chat, PanelEnum.SettingsPopUp, PanelEnum.Settings, PanelEnum.Setting];

    static int OpenCount => screens.Count(IsOpen);

    /// <summary>Covers screens on top of each other, questions, and every single screen.</summary>
    [Fact]
    public void Each_press_of_Escape_closes_one_screen()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        StreamingSceneManager.LongestWait = 1;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        Array.ForEach(screens, Open);
        // Starts from the number really open. With 3 open, the presses must leave 2, 1 and 0, and
        // only the round with left == 1 expects walking to be enabled.
        for (var left = OpenCount; left > 0; left--)
        {
            Press();
            game.RestUntil(() => OpenCount < left);
            // Gives a second screen time to close, too. Without this pause, a press that closes
            // two could go unnoticed.
            game.Run(seconds: 0.5);
            Assert.Equal(left - 1, OpenCount);
            // Only the last one gives back the keys for walking.
            Assert.Equal(left == 1, InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled);
        }
        Assert.False(InputManager.IsOff);
        ComeBackFromPopups();
        game.Run(seconds: 1);
        WaysOut.TryAll(game, server);

        // However a question was answered, the next press must close only what is open then.
        void ComeBackFromPopups()
        {
            var wasDeclined = 0;
            PopupInfoConfirm question = new("Is it?", PopupManager.Hide, () =>
            {
                wasDeclined++;
                PopupManager.Hide();
            });
            (Action Ask, Action Answer, bool IsThrownOut)[] ways =
            [
                (() => PopupManager.Show(question), () => game.Press("btn-confirm"), false),
                (() => PopupManager.Show(question), Press, false),
                (server.Expel, () => game.Press("btn-confirm"), true),
                (server.Expel, Press, true),
            ];
            // After each answer, the map is opened and closed by one press, which would fail if
            // the question had left something behind that takes the key.
            foreach (var (ask, answer, isThrownOut) in ways)
            {
                ask();
                game.RestUntil(static () => PopupManager.IsAnyPopupShowing);
                game.Run(seconds: 0.5);
                answer();
                game.RestUntil(static () => !PopupManager.IsAnyPopupShowing);
                if (isThrownOut)
                {
                    // Waits for the end of play first, since the next condition could still be
                    // true from before the player was thrown out.
                    game.RestUntil(static () => !PlayedGame.IsPlaying);
                    game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
                }
                Open(PanelEnum.Map);
                Press();
                game.RestUntil(static () => OpenCount == 0);
                game.Run(seconds: 0.5);
                Assert.Equal((true, false), (PlayedGame.IsPlaying, GameLoop.Current.IsQuitting));
            }
            // Only Escape on the test's own question runs its second action. Confirming hides it
            // directly, and the other two ways ask through the server.
            Assert.Equal(1, wasDeclined);
        }

        void Open(PanelEnum screen)
        {
            UIManager.OpenPanel($"{screen}");
            game.RestUntil(() => IsOpen(screen));
            game.Run(seconds: 0.5);
        }

        void Press()
        {
            // Down and up get a frame each, so that the game sees a whole press.
            foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp })
            {
                Devices.Feed(new InputEvent(kind, (int)Key.Escape));
                game.Step();
            }
        }
    }

    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<UIPanel>(panel, out _);
}
