using Engine.Interface;

namespace Veyra.Play.Hud;

/// What came or went, below the counter.
public sealed class AddTokenWidget : UIWidget<AddTokenWidgetView>
{
    /// In hundredths.
    public void SetInfo(long money, Color color)
    {
        View.tokenChangeLabel.Written = $"{(money > 0 ? '+' : '-')}{Math.Abs(money / 100):N0}.{Math.Abs(money % 100):D2}";
        View.tokenChangeLabel.Style.Color = color;
    }
}
