namespace Veyra.Play.Inventory;

/// <summary>An option in the list of <see cref="FactureNavOptionsWidget"/>.</summary>
public sealed class FactureSecondNavWidget : UIWidget<FactureSecondNavWidgetView>
{
    public void Init(string title, int index, Action<int> onClick)
    {
        View.secondNavConLabel.text = title;
        View.factureSecondNavButton.onClick = () => onClick(index);
    }
}
