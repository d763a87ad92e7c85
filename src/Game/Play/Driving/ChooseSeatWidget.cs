namespace Veyra.Play.Driving;

/// One seat to change to.
public sealed class ChooseSeatWidget : UIWidget<ChooseSeatWidgetView>
{
    int seatIndex;
    bool isOccupied;

    public Action<int>? onChoose { get; set; }

    public void ToggleOccupiedStyle(bool isOccupied) => View.chooseSeatButton.selected = this.isOccupied = isOccupied;

    public void SetSeatIndex(int index) => seatIndex = index;

    protected override Task OnCreate()
    {
        View.chooseSeatButton.onClick = OnChooseButton;
        return Task.CompletedTask;
    }

    void OnChooseButton()
    {
        if (!isOccupied)
            onChoose?.Invoke(seatIndex);
    }
}
