namespace Veyra.Play.Shops;

/// <summary>A button with a common amount of money.</summary>
public sealed class ChooseAmountWidget : UIWidget<ChooseAmountWidgetView>
{
    /// <summary>The amount in hundredths of a yuan.</summary>
    internal long Amount { get; private set; }

    public void SetInfo(long amount, Action<long> choose)
    {
        Amount = amount;
        View.chooseAmountNumberLabel.text = Prices.Show(amount);
        View.chooseAmountButton.onClick = () => choose(amount);
    }

    public void ToggleSelectedStyle(bool isSelected) => View.chooseAmountButton.SetSelectedClass(isSelected);
}
