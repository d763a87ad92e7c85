using Engine.Assets;
using Engine.Input;
using Engine.Interface;

namespace FlowTests;

public class PadTests
{
    const int Pad = 3, Pistol = 2001;

    /// <summary>Goes from the title into the city, walks, takes a gun, uses the map and leaves again, without a key or a mouse.</summary>
    [Fact]
    public void The_game_can_be_played_with_a_gamepad_alone()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = Pad });
        GoOnUntil(() => PlayedGame.IsPlaying && !InputManager.IsOff, PadButton.South);

        // Hints must name the buttons of the device in use.
        Assert.Equal("A", LocalizationManager.GetString(KeyCaps.Of("Space")));
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.F9));
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.F9));
        game.Step();
        Assert.Equal("Space", LocalizationManager.GetString(KeyCaps.Of("Space")));

        var start = PlayerManager.PlayerTransform!.Position;
        Devices.Feed(new InputEvent(InputKind.PadAxis, (int)PadAxis.LeftY) { Device = Pad, Amount = new Vector2(-1, 0) });
        game.Run(seconds: 1);
        Devices.Feed(new InputEvent(InputKind.PadAxis, (int)PadAxis.LeftY) { Device = Pad });
        game.Run(seconds: 1);
        Assert.InRange(Vector3.Distance(start, PlayerManager.PlayerTransform!.Position), 2, 8);
        var ground = PlayerManager.PlayerTransform!.Position.Y;
        Click(PadButton.South);
        game.RestUntil(() => PlayerManager.PlayerTransform!.Position.Y > ground + 0.3f);
        game.Run(seconds: 2);

        // Take a pistol: the right stick points at the top slot of the wheel, and the south button takes it.
        server.Give(Pistol);
        game.RestUntil(static () => StoreManager.Backpack.Data.HasItem(Pistol, 1));
        Click(PadButton.DpadLeft);
        game.RestUntil(() => IsOpen(PanelEnum.HandheldWheel));
        game.Run(seconds: 0.5);
        Devices.Feed(new InputEvent(InputKind.PadAxis, (int)PadAxis.RightY) { Device = Pad, Amount = new Vector2(-1, 0) });
        game.Run(seconds: 0.2);
        Click(PadButton.South);
        Devices.Feed(new InputEvent(InputKind.PadAxis, (int)PadAxis.RightY) { Device = Pad });
        game.RestUntil(static () => PlayerManager.Controller!.WeaponComp.InHandWeapon is RemoteWeapon);
        Click(PadButton.East);
        game.RestUntil(() => !IsOpen(PanelEnum.HandheldWheel));

        Click(PadButton.Select);
        game.RestUntil(() => IsOpen(PanelEnum.Map));
        game.Run(seconds: 1);
        Press("btn-legendList");
        Press("btn-navToGame");
        Assert.True(MapManager.HasCustomDestination);
        Click(PadButton.East);
        game.RestUntil(() => !IsOpen(PanelEnum.Map));

        // The east button closes one screen at a time.
        UIManager.Open<SettingsPanel>().Forget();
        game.RestUntil(() => IsOpen(PanelEnum.Settings));
        Click(PadButton.East);
        game.RestUntil(() => !IsOpen(PanelEnum.Settings));
        game.Run(seconds: 0.5);
        Assert.False(IsOpen(PanelEnum.SettingsPopUp));
        TakeMenu();
        game.Run(seconds: 0.5);
        Click(PadButton.Start);
        game.RestUntil(() => !IsOpen(PanelEnum.SettingsPopUp));
        game.Run(seconds: 0.5);
        Assert.False(InputManager.IsOff);

        TakeMenu();
        game.Run(seconds: 0.5);
        Press("btn-abandonGame");
        game.RestUntil(() => PopupManager.IsAnyPopupShowing);
        game.Run(seconds: 0.5);
        Click(PadButton.South);
        game.RestUntil(() => !PlayedGame.IsPlaying && PlayedGame.IsSeen("btn-continue"));

        // The menu is the last of the phone's apps.
        void TakeMenu()
        {
            Click(PadButton.Start);
            game.RestUntil(static () => MuiPhoneTool.IsOpen);
            game.Run(seconds: 0.5);
            foreach (var button in new[] { PadButton.DpadDown, PadButton.DpadDown, PadButton.DpadDown, PadButton.South })
                Click(button);
            game.RestUntil(() => IsOpen(PanelEnum.SettingsPopUp));
        }

        void GoOnUntil(Func<bool> isTrue, params PadButton[] buttons)
        {
            for (var i = 0; i < 400 && !isTrue(); i++)
            {
                Click(buttons[i % buttons.Length]);
                // Pressing too early must not open the chat.
                Assert.False(IsOpen(PanelEnum.Chat));
                game.Run(seconds: 0.3);
            }
            var state = LaunchManager.GetCurrentState()?.GetType().Name ?? "the update";
            Assert.True(isTrue(), $"The game doesn't get past {state} with the focus on {Focus.Current}.");
        }

        void Press(string name)
        {
            for (var i = 0; i < 30 && Focus.Current?.Name != name; i++)
            {
                var way = UIManager.RootView.Find(name)!.WorldBox.Center - (Focus.Current?.WorldBox.Center ?? default);
                // Change the direction sometimes: where two buttons are side by side, the focus would move between them for ever.
                var isAcross = Math.Abs(way.X) > Math.Abs(way.Y) == (i < 10 || i % 2 == 0);
                Click(isAcross ? way.X > 0 ? PadButton.DpadRight : PadButton.DpadLeft : way.Y > 0
                    ? PadButton.DpadDown : PadButton.DpadUp);
            }
            Assert.Equal(name, Focus.Current?.Name);
            Click(PadButton.South);
            game.Run(seconds: 0.5);
        }

        void Click(PadButton button)
        {
            foreach (var kind in new[] { InputKind.PadButtonDown, InputKind.PadButtonUp })
            {
                Devices.Feed(new InputEvent(kind, (int)button) { Device = Pad });
                game.Step();
            }
        }
    }

    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<UIPanel>(panel, out _);
}
