/*
 * Shows the name, icon and number of places of one type, and turns clicks into MapSelectType
 * events. A click doesn't change the selection here: it only sends the wanted index, and the shown
 * number changes when SetInfo or RefreshCurIndex is called.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Map;

/// <summary>
/// Row in the list of the large map for one kind of place, such as shops. Its arrows select the previous or next place of this kind.
/// </summary>
public sealed class LegendListWidget : UIWidget<LegendListWidgetView>
{
    int legendType;
    int curIndex;
    int count;

    public void SetInfo(int type, int count)
    {
        legendType = type;
        this.count = count;
        var row = ConfigLoader.LegendTypeMap[type];
        View.legendLabelPro.value = row.name;
        MuiUtil.ShowPicture(View.legendImage, row.typeIcon).Forget();
        View.maxLabelPro.value = $"{count}";
        // Keeps the selection when the row is filled again, unless it no longer fits: index 4 with
        // 3 places goes back to 0.
        RefreshCurIndex(curIndex < count ? curIndex : 0);
        View.NOGroup.IsShown = count >= 2;
        View.lastButton.Style.Opacity = View.nextButton.Style.Opacity = count < 2 ? 0 : 1;
    }

    public void ToggleSelectedStyle(bool selected) => View.legendListButton.SetSelectedClass(selected);

    public void RefreshCurIndex(int index) => View.curLabelPro.value = $"{(curIndex = index) + 1}";

    protected override Task OnCreate()
    {
        View.lastImage.Picking = View.nextImage.Picking = Picking.Ignore;
        View.legendListButton.onClick = () => Select(curIndex, false);
        View.lastButton.onClick = () => Step(-1);
        View.nextButton.onClick = () => Step(1);
        return Task.CompletedTask;
    }

    protected override void OnClear() => View.legendListButton.onClick = View.lastButton.onClick = View.nextButton.onClick = null;

    void Step(int way)
    {
        // Adding count keeps the sum from being negative: from index 0 of 5, a step back gives (0
        // - 1 + 5) % 5 = 4.
        if (count > 1)
            Select((curIndex + way + count) % count, true);
    }

    void Select(int index, bool fromArrow) => EventManager.SendEvent(MapEvents.MapSelectType, legendType, index, fromArrow);
}
