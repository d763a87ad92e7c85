namespace Veyra.Play.Shops;

/// A sum that one often wants, to be chosen by a press.
public sealed class ChooseAmountWidget : UIWidget<ChooseAmountWidgetView>
{
    /// In hundredths.
    internal long Amount { get; private set; }

    public void SetInfo(long amount, Action<long> choose)
    {
        Amount = amount;
        View.chooseAmountNumberLabel.text = Prices.Show(amount);
        View.chooseAmountButton.onClick = () => choose(amount);
    }

    public void ToggleSelectedStyle(bool isSelected) => View.chooseAmountButton.SetSelectedClass(isSelected);
}
