namespace Veyra.Play.Tips;

/// <summary>The main button of a page. The owner sets its texts.</summary>
public sealed class FirstLevelButtonWidget : UIWidget<FirstLevelButtonWidgetView>
{
    public void Init(Action? onClick) => View.firstLevelButtonButton.onClick = onClick;

    public void SetTexts(string situation, string price = "") =>
        (View.situationInfoLabel.Text, View.payNumberLabel.Text) = (situation, price);
}
