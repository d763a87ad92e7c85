/*
 * Lets the player step through the places of one legend type. Clicks change nothing here: they
 * send MapSelectType with the type, the wanted index and whether an arrow was used, and the number
 * on show moves only when RefreshCurIndex is called.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;

namespace Veyra.Gameplay.Modules.UI;

/// All places of one kind on the large map, and which of them is shown.
public sealed class LegendListWidget : UIWidget
{
    int _legendType;
    int _curIndex;
    int _count;

    public override WidgetEnum Name => WidgetEnum.LegendListWidget;

    public override Type ViewType => typeof(LegendListWidgetView);

    LegendListWidgetView View => (LegendListWidgetView)_baseView!;

    public void SetInfo(int type, int count)
    {
        (_legendType, _count) = (type, count);
        var row = ConfigLoader.LegendTypeMap[type];
        View.legendLabelPro.value = row.name;
        MuiUtil.ShowPicture(View.legendImage, row.typeIcon).Forget();
        View.maxLabelPro.value = $"{count}";
        // The index survives a refresh while it still fits: 2 stays with 5 places, but falls to 0
        // when only 2 are left.
        RefreshCurIndex(_curIndex < count ? _curIndex : 0);
        View.NOGroup.Style.Display = count < 2 ? Display.None : Display.Flex;
        View.lastButton.Style.Opacity = View.nextButton.Style.Opacity = count < 2 ? 0 : 1;
    }

    public void ToggleSelectedStyle(bool selected) => View.legendListButton.SetSelectedClass(selected);

    public void RefreshCurIndex(int index) => View.curLabelPro.value = $"{(_curIndex = index) + 1}";

    protected override Task OnCreate()
    {
        View.lastImage.Picking = View.nextImage.Picking = Picking.Ignore;
        View.legendListButton.onClick = () => Select(_curIndex, false);
        View.lastButton.onClick = () => Step(-1);
        View.nextButton.onClick = () => Step(1);
        return Task.CompletedTask;
    }

    protected override void OnClear() => View.legendListButton.onClick = View.lastButton.onClick = View.nextButton.onClick = null;

    void Step(int way)
    {
        // Arrows at opacity 0 are merely unseen, so their clicks are stopped here. Adding _count
        // keeps the sum from going below zero: with 3 places, a step back from 0 gives (0 - 1 + 3)
        // % 3 = 2.
        if (_count > 1)
            Select((_curIndex + way + _count) % _count, true);
    }

    void Select(int index, bool fromArrow) => EventManager.SendEvent(EventId.MapSelectType, _legendType, index, fromArrow);
}
