namespace Veyra.Play.Inventory;

/// One option of a list that folds out.
public sealed class FactureSecondNavWidget : UIWidget<FactureSecondNavWidgetView>
{
    public void Init(string title, int index, Action<int> onClick)
    {
        View.secondNavConLabel.text = title;
        View.factureSecondNavButton.onClick = () => onClick(index);
    }
}
