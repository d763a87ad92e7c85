/*
 * Sorts the marks into one list row per legend type and shows the cards of the chosen mark.
 * RefreshTypeList builds typeDict and the matching rows in typeWidgets, on which selection relies.
 * A chosen mark goes through SelectNewLegendByClickLegend to SelectNewType, which highlights the
 * row, centres the mark and fills the cards; HideDetailWidget undoes this.
 */
using Veyra.Config;

namespace Veyra.Play.Map;

/// <summary>Lets the player choose places on the large map, sorted by type.</summary>
public sealed partial class MapPanel
{
    /// <summary>
    /// Can't match a row, because RefreshTypeList accepts only types above 0.
    /// </summary>
    const int None = -1;

    readonly Dictionary<int, LegendListWidget> typeWidgets = [];
    /// <summary>
    /// Marks of each type in list order; the index passed to SelectNewType refers to this array.
    /// </summary>
    readonly Dictionary<int, ILegendWidget[]> typeDict = [];
    MapNavToModeWidget? wayWidget;
    MapStoreDetailWidget? storeWidget;
    MapPropertyStoreWidget? propertyWidget;
    MapMissionDetailWidget? missionWidget;
    MapPlayDetailWidget? playWidget;
    int curSelectType = None;
    Tweener? fading;

    /// <summary>
    /// Selects a mark. Marks without a type, such as people and destinations, are only centred. The player can also choose an area as his
    /// destination.
    /// </summary>
    void SelectNewLegendByClickLegend(ILegendWidget legendWidget)
    {
        var type = legendWidget.LegendInfo!.iconCfg!.legendType;
        if (typeDict.TryGetValue(type, out var all))
            SelectNewType(type, Array.IndexOf(all, legendWidget), false);
        else
        {
            // Deselects the previous row. For an area, ShowWayTo then replaces the fade-out that
            // this starts.
            HideDetailWidget();
            Look(MiddleOf(legendWidget), curScale);
            if (legendWidget.LegendInfo is { IsArea: true } area)
                ShowWayTo(area);
        }
    }

    void ShowWayTo(MapLegendBase area)
    {
        // The cards share one group that fades as a whole, so the others must be hidden one by
        // one.
        foreach (var other in new UIWidget?[] { missionWidget, playWidget, storeWidget, propertyWidget })
            Show(other, false);
        Show(wayWidget, true);
        wayWidget?.SetInfo(area.name, area.position);
        Fade(isShown: true);
    }

    void SelectNewType(int type, int curIndex, bool fromArrow)
    {
        // Must run before curSelectType changes, since it uses the old value to find the row to
        // deselect.
        HideDetailWidget();
        var legend = typeDict[type][curIndex];
        curSelectType = type;
        typeWidgets[type].ToggleSelectedStyle(true);
        typeWidgets[type].RefreshCurIndex(curIndex);
        legend.RootElement!.BringToFront();
        Look(MiddleOf(legend), curScale);
        // Without information the mark is still centred and its row selected, but the cards stay
        // faded out.
        if (legend.LegendInfo is not { } info)
            return;
        // The mission card has its own destination button, so it takes the place of the general
        // one.
        var isMission = info.iconCfg!.detailType == ConfigEnum.LegendDetailType.Takeout;
        Show(wayWidget, !isMission);
        Show(missionWidget, isMission);
        // Not awaited: the card is displayed at once, and a mission's text follows when its file
        // is loaded.
        if (isMission)
            missionWidget?.SetInfo(info).Forget();
        wayWidget?.SetInfo(info.name != "" ? info.name : info.iconCfg.text, info.position);
        Show(playWidget, info.sourceType == MapLegendType.Play);
        if (info.sourceType == MapLegendType.Play)
            playWidget?.SetInfo((int)info.id);
        Fade(isShown: true);
        ShowPlace((int)info.id, info);
    }

    /// <summary>
    /// Shows the card of a place, with a button for teleporting if the table Teleport has a row for the place. If there are homes, their
    /// card is shown as well.
    /// </summary>
    void ShowPlace(int id, MapLegendBase info)
    {
        // Ids are compared with place tables only for these sources; another id, such as the
        // entity id of a MapNpcLegend, could match a row by chance.
        var isStatic = info.sourceType is MapLegendType.Static or MapLegendType.House;
        var place = isStatic && ConfigLoader.TeleportMap.ContainsKey(id) ? ConfigLoader.StaticLocationMap.GetValueOrDefault(id) : null;
        // IsInstanced is tested first, so that House isn't reached without a StoreManager.
        var isPlot = isStatic && StoreManager.IsInstanced && StoreManager.House.Op.GetPlotIdByMapId(id) != StoreHouseOperation.None;
        Show(storeWidget, place != null);
        Show(propertyWidget, isPlot);
        if (place != null)
            storeWidget?.SetInfo(place, info.iconCfg!);
        if (isPlot)
            propertyWidget?.SetInfo(id);
    }

    static void Show(UIWidget? detail, bool isShown) => detail?.RootElement?.IsShown = isShown;

    void HideDetailWidget()
    {
        Fade(isShown: false);
        // Finds nothing if no type is selected or its row has been removed.
        if (typeWidgets.TryGetValue(curSelectType, out var row))
            row.ToggleSelectedStyle(false);
        curSelectType = None;
    }

    /// <summary>Fades the cards in or out, starting from their present opacity.</summary>
    void Fade(bool isShown)
    {
        const float seconds = 0.2f;
        // Stops the previous fade, so that two tweens don't set the opacity at once. Reversed at
        // 0.5, the new fade runs from 0.5 and still takes 0.2 seconds.
        fading?.Stop();
        var group = View.detailGroup;
        var opacity = group.Style.Opacity ?? 0;
        // Shown before fading in, but hidden only at the end of fading out, so that both fades can
        // be seen.
        if (isShown)
            group.IsShown = true;
        fading = Tween.CreateAndPlay(opacity, isShown ? 1 : 0, seconds).OnUpdate(value => group.Style.Opacity = value.Value).OnEnd(_ =>
        {
            if (!isShown)
                group.IsShown = false;
        });
    }

    void RefreshTypeList()
    {
        typeDict.Clear();
        // Types missing from LegendTypeMap are left out, because the sorting of the rows below
        // looks up each type there. The id settles the order of marks with equal sortOrder.
        foreach (var kind in legendWidgets.Where(static legend => legend.LegendInfo!.iconCfg!.legendType > 0)
            .GroupBy(static legend => legend.LegendInfo!.iconCfg!.legendType))
            if (ConfigLoader.LegendTypeMap.ContainsKey(kind.Key))
                typeDict[kind.Key] = [.. kind.OrderBy(static legend => legend.LegendInfo!.sortOrder)
                    .ThenBy(static legend => legend.LegendInfo!.id)];
        // ToArray completes the list of outdated types before the loop removes entries from
        // typeWidgets.
        foreach (var type in typeWidgets.Keys.Except(typeDict.Keys).ToArray())
        {
            typeWidgets.Remove(type, out var row);
            View.legendListScrollView.RemoveElement(row!.RootElement!);
            row.Clear();
        }
        foreach (var (type, legends) in typeDict.OrderBy(static kind => ConfigLoader.LegendTypeMap[kind.Key].order))
        {
            if (!typeWidgets.TryGetValue(type, out var row)
                && (row = UIManager.CreateWidgetSync<LegendListWidget>()) is { RootElement: { } root })
            {
                typeWidgets[type] = row;
                View.legendListScrollView.AddElement(root);
            }
            row?.SetInfo(type, legends.Length);
            // Moving each row to the front in table order puts reused and new rows in the same
            // sequence: after orders 1, 2 and 3, the row with 3 is last.
            row?.RootElement!.BringToFront();
        }
    }
}
