namespace Veyra.Play.Hud;

/// Somebody who needs help, and for how long it can still come.
public sealed class PedNearDeathCDWidget : PedMarkWidget<PedNearDeathCDWidgetView>
{
    internal void SetTimeLeft(PersonRevivalData revival) =>
        View.nearDeathCDDiamondProgress.SetValue(DyingProgressWidget.TimeLeft(revival));
}
