namespace Veyra.Play.Tips;

/// The main button of a page. Its owner writes the texts.
public sealed class FirstLevelButtonWidget : UIWidget<FirstLevelButtonWidgetView>
{
    public void Init(Action? onClick) => View.firstLevelButtonButton.onClick = onClick;

    public void SetTexts(string situation, string price = "") =>
        (View.situationInfoLabel.Text, View.payNumberLabel.Text) = (situation, price);
}
