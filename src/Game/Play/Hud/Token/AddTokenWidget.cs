using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>Shows a gain or loss below the counter of money.</summary>
public sealed class AddTokenWidget : UIWidget<AddTokenWidgetView>
{
    /// <summary>Sets the amount in hundredths of a yuan.</summary>
    public void SetInfo(long money, Color color)
    {
        View.tokenChangeLabel.Written = $"{(money > 0 ? '+' : '-')}{Math.Abs(money / 100):N0}.{Math.Abs(money % 100):D2}";
        View.tokenChangeLabel.Style.Color = color;
    }
}
