using System.Globalization;

namespace Veyra.Play.Matches;

/// <summary>Shows how long the player must still stay at the exit.</summary>
public sealed class EscapeProgressWidget : UIWidget<EscapeProgressWidgetView>
{
    int shownTenths = -1;

    /// <summary>Sets the remaining and the whole time in milliseconds.</summary>
    public void Refresh(float left, float whole)
    {
        View.escapeProgressBar.SetValue(left / whole);
        if (shownTenths != (int)(left / 100))
            View.remainingTimeLabelPro.value = ((shownTenths = (int)(left / 100)) / 10f).ToString("F1", CultureInfo.InvariantCulture);
    }
}
