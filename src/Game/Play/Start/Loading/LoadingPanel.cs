using Engine.Interface;

namespace Veyra.Play.Start;

/// <summary>Loading screen with the name of the destination. Panels above it are hidden while it is open.</summary>
public sealed class LoadingPanel : LoadingPanelBase<LoadingView>
{
    private protected override Element Ring => View.fillArc;

    private protected override MLabelPro Value => View.valueLabelPro;

    protected override Task OnShow()
    {
        UIManager.HandleLoading(true);
        ShowTip(View.hintLabelPro);
        return Task.CompletedTask;
    }

    protected override Task OnHide()
    {
        UIManager.HandleLoading(false);
        return Task.CompletedTask;
    }

    private protected override void ShowProgress(float share) => View.loadingProgressBar.SetValue(share);
}
