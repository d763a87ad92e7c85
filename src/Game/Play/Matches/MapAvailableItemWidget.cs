/*
 * Shows one reward as a picture over its rarity colour, with a prize tip when it is clicked. The
 * shared filler grows a list of these widgets to match the rewards, reuses them on later calls and
 * hides the surplus.
 */
using Engine.Interface;

namespace Veyra.Play.Matches;

/// <summary>An item that can be won in a match.</summary>
public sealed class MapAvailableItemWidget : UIWidget<MapAvailableItemWidgetView>
{
    /// <summary>Fills a list with the possible rewards. If two calls overlap, the later one counts.</summary>
    internal static async Task Fill(MScrollView list, List<MapAvailableItemWidget> widgets, List<int> rewards, int filling,
        Func<int> latest)
    {
        while (widgets.Count < rewards.Count)
        {
            if (await UIManager.CreateWidget<MapAvailableItemWidget>() is not { RootElement: { } root } made)
                return;
            // Creating a widget takes time, so a newer call may have raised the number meanwhile.
            // This call then discards its widget and leaves the list to the newer one.
            if (latest() != filling)
            {
                made.Clear();
                return;
            }
            widgets.Add(made);
            list.AddElement(root);
        }
        for (var i = 0; i < widgets.Count; i++)
        {
            // With five widgets and three rewards, the last two stay in the list but are hidden.
            widgets[i].RootElement!.IsShown = i < rewards.Count;
            if (i < rewards.Count)
                widgets[i].SetItemId(rewards[i]);
        }
    }

    int item;

    public void SetItemId(int item)
    {
        this.item = item;
        MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(item)).Forget();
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(item));
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        View.mapAvailableItemWidget.Picking = Picking.Position;
        View.mapAvailableItemWidget.On<PointerUpEvent>(_ => PrizeTip.Show(View.mapAvailableItemWidget, item).Forget());
        return Task.CompletedTask;
    }

    protected override void OnClear() => PrizeTip.Hide();
}
