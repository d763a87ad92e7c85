/*
 * Introduces the match from ChosenDungeon.Row with its texts and picture, while the base class
 * animates the ring and percentage handed to it here.
 */
using Engine.Interface;

namespace Veyra.Play.Start;

/// <summary>Loading screen that introduces a match.</summary>
public sealed class LoadingGameModePanel : LoadingPanelBase<LoadingGameModeView>
{
    private protected override Element Ring => View.fillArc;

    private protected override MLabelPro Value => View.valueLabelPro;

    protected override async Task OnShow()
    {
        UIManager.HandleLoading(true);
        ShowTip(View.hintLabelPro);
        // Without a row, the screen still shows the tip, ring and percentage.
        if (ChosenDungeon.Row is not { } row)
            return;
        View.gameModeTitleLabelPro.value = row.maintitle;
        View.gameModeLabelPro.value = row.subtitle;
        View.missionDescriptionLabelPro.value = row.desc;
        // Comes last, so the texts don't wait for the picture to load.
        await ShowPicture(View.gameModeImage, row.icon);
    }

    protected override Task OnHide()
    {
        UIManager.HandleLoading(false);
        return Task.CompletedTask;
    }
}
