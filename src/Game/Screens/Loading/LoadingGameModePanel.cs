/*
 * Fills the loading screen for a chosen dungeon when it is shown: first a tip, then the titles,
 * the description and the picture from `ChosenDungeon.Row`. The turning ring and the percentage
 * are driven by `LoadingPanelBase`, which reaches the elements through `Ring` and `Value`.
 */
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Tells of the game that is about to begin while it loads.
public sealed class LoadingGameModePanel : LoadingPanelBase
{
    public override PanelEnum Name => PanelEnum.LoadingGameMode;

    public override Type ViewType => typeof(LoadingGameModeView);

    LoadingGameModeView View => (LoadingGameModeView)_baseView!;

    private protected override Element Ring => View.fillArc;

    private protected override MLabelPro Value => View.valueLabelPro;

    protected override async Task OnShow()
    {
        UIManager.HandleLoading(true);
        ShowTip(View.hintLabelPro);
        // Without a chosen row only the tip is set, and the labels keep what they had.
        if (ChosenDungeon.Row is not { } row)
            return;
        (View.gameModeTitleLabelPro.value, View.gameModeLabelPro.value, View.missionDescriptionLabelPro.value) = (row.maintitle, row.subtitle, row.desc);
        await ShowPicture(View.gameModeImage, row.icon);
    }

    protected override Task OnHide()
    {
        UIManager.HandleLoading(false);
        return Task.CompletedTask;
    }
}
