using System.Globalization;

namespace Veyra.Play.Matches;

/// How long he must still stand in the ring.
public sealed class EscapeProgressWidget : UIWidget<EscapeProgressWidgetView>
{
    int shownTenths = -1;

    /// Milliseconds.
    public void Refresh(float left, float whole)
    {
        View.escapeProgressBar.SetValue(left / whole);
        if (shownTenths != (int)(left / 100))
            View.remainingTimeLabelPro.value = ((shownTenths = (int)(left / 100)) / 10f).ToString("F1", CultureInfo.InvariantCulture);
    }
}
