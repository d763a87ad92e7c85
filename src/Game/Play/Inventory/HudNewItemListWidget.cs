/*
 * Holds lines made by its caller, who must also clear them, as no list is kept here.
 */
namespace Veyra.Play.Inventory;

public sealed class HudNewItemListWidget : UIWidget<HudNewItemListWidgetView>
{
    public void AddItem(HudNewItemLogWidget line) => View.newItemListGroup.Add(line.RootElement!);

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }
}
