/*
 * Wires the three buttons of the pause menu. Each of them closes the menu first; two then go on,
 * to the settings or out of the game. The popup input mode and the cursor are taken in OnOpen and
 * given back in OnClose, so the two must stay in step.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Flow;

namespace Veyra.Gameplay.Modules.UI;

/// The menu over the running game: go on, settings, leave.
[StandIn("the results of a game that is given up")]
public sealed class SettingsPopUpPanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.SettingsPopUp;

    public override Type ViewType => typeof(SettingsPopUpView);

    protected override Task OnOpen()
    {
        var view = (SettingsPopUpView)_baseView!;
        view.abandonGameButton.SetClickInterval(1);
        view.closeButton.onClick = Close;
        // Neither the closing nor the opening is awaited; the click returns at once.
        view.gameSettingsButton.onClick = static () =>
        {
            Close();
            UIManager.Open<SettingsPanel>().Forget();
        };
        view.abandonGameButton.onClick = static () =>
        {
            Close();
            LaunchManager.Leave();
        };
        InputManager.EnterMode<PopupMode>();
        CursorManager.ShowCursor();
        return Task.CompletedTask;

        static void Close() => UIManager.Close(PanelEnum.SettingsPopUp).Forget();
    }

    protected override Task OnShow()
    {
        TryPlay("ShowSettingsPopUp");
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<PopupMode>();
        CursorManager.HideCursor();
    }
}
