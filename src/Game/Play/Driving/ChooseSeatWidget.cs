/*
 * Passes the seat index to onChoose on a click, unless the seat is marked as occupied; the owner
 * supplies index, mark and callback.
 */
namespace Veyra.Play.Driving;

/// <summary>A button for changing to another seat.</summary>
public sealed class ChooseSeatWidget : UIWidget<ChooseSeatWidgetView>
{
    int seatIndex;
    bool isOccupied;

    public Action<int>? onChoose { get; set; }

    /// <summary>
    /// Sets the button's look and the flag that blocks clicks together, so they can't disagree.
    /// </summary>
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
