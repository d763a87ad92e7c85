using Engine.Assets;
using Engine.Input;

namespace FlowTests;

public class EscapeTests
{
    static readonly PanelEnum[] screens = [PanelEnum.SettingsPopUp, PanelEnum.Settings, PanelEnum.Setting, PanelEnum.Map, PanelEnum.Chat];

    static int OpenCount => screens.Count(IsOpen);

    /// From each screen, and from all of them on top of each other.
    [Fact]
    public void Escape_leads_back_to_the_game_one_step_a_press()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        foreach (var screen in screens)
        {
            Open(screen);
            Press();
            game.RestUntil(static () => OpenCount == 0);
            game.Run(seconds: 0.5);
            Assert.Equal((0, false), (OpenCount, InputManager.IsOff));
        }
        Array.ForEach(screens, Open);
        for (var left = OpenCount; left > 0; left--)
        {
            Press();
            game.RestUntil(() => OpenCount < left);
            game.Run(seconds: 0.5);
            Assert.Equal(left - 1, OpenCount);
        }
        Assert.False(InputManager.IsOff);

        void Open(PanelEnum screen)
        {
            UIManager.OpenPanel($"{screen}");
            game.RestUntil(() => IsOpen(screen));
            game.Run(seconds: 0.5);
        }

        void Press()
        {
            foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp })
            {
                Devices.Feed(new InputEvent(kind, (int)Key.Escape));
                game.Step();
            }
        }
    }

    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<UIPanel>(panel, out _);
}
