/*
 * Sorts the map's legends into kinds by legendType and keeps the list rows in step with those
 * kinds. RefreshTypeList rebuilds the groups whenever the legends were made anew, and must run
 * after that. SelectNewType then marks a row, brings its legend to the middle and fills the detail
 * card; HideDetailWidget takes such a choice back. The two share _curSelectType, which tells whose
 * row is marked.
 */
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;

namespace Veyra.Gameplay.Modules.UI;

/// Places by their kinds: a row for each, with arrows from one to the next.
public sealed partial class MapPanel
{
    /// <summary>
    /// Kinds in _typeDict are above 0, so this matches no row when HideDetailWidget looks one up.
    /// </summary>
    const int None = -1;

    readonly Dictionary<int, LegendListWidget> _typeWidgets = [];
    /// <summary>
    /// Each array is sorted by sortOrder, then by id; a place in it is the index that SelectNewType
    /// and the rows work with.
    /// </summary>
    readonly Dictionary<int, ILegendWidget[]> _typeDict = [];
    MapNavToModeWidget? _wayWidget;
    int _curSelectType = None;

    /// What is of no kind, as people and goals, is only brought to the middle.
    void SelectNewLegendByClickLegend(ILegendWidget legendWidget)
    {
        var type = legendWidget.LegendInfo!.iconCfg!.legendType;
        if (_typeDict.TryGetValue(type, out var all))
            SelectNewType(type, Array.IndexOf(all, legendWidget), false);
        else
            Look(legendWidget.MapPos, _curScale);
    }

    void SelectNewType(int type, int curIndex, bool fromArrow)
    {
        // Must come before _curSelectType is set below, since it finds the row to unmark by the
        // old value.
        HideDetailWidget();
        var legend = _typeDict[type][curIndex];
        _curSelectType = type;
        _typeWidgets[type].ToggleSelectedStyle(true);
        _typeWidgets[type].RefreshCurIndex(curIndex);
        legend.RootElement!.BringToFront();
        Look(legend.MapPos, _curScale);
        if (legend.LegendInfo is not { } info)
            return;
        // A name from StaticLocationMap goes first; without such a row, or without a name in it,
        // the text of the icon is shown.
        _wayWidget?.SetInfo(ConfigLoader.StaticLocationMap.GetValueOrDefault((int)info.id)?.name ?? info.iconCfg!.text, info.position);
        View.detailGroup.Style.Display = Display.Flex;
    }

    void HideDetailWidget()
    {
        View.detailGroup.Style.Display = Display.None;
        if (_typeWidgets.TryGetValue(_curSelectType, out var row))
            row.ToggleSelectedStyle(false);
        _curSelectType = None;
    }

    void RefreshTypeList()
    {
        _typeDict.Clear();
        foreach (var kind in _legendWidgets.Where(static legend => legend.LegendInfo!.iconCfg!.legendType > 0).GroupBy(static legend => legend.LegendInfo!.iconCfg!.legendType))
            if (ConfigLoader.LegendTypeMap.ContainsKey(kind.Key))
                _typeDict[kind.Key] = [.. kind.OrderBy(static legend => legend.LegendInfo!.sortOrder).ThenBy(static legend => legend.LegendInfo!.id)];
        // ToArray settles which rows have to go before the loop takes them out of the same
        // dictionary.
        foreach (var type in _typeWidgets.Keys.Except(_typeDict.Keys).ToArray())
        {
            _typeWidgets.Remove(type, out var row);
            View.legendListScrollView.RemoveElement(row!.RootElement!);
            row.Clear();
        }
        // Going up by order and bringing each row to the front in turn leaves kept and new rows in
        // that order together.
        foreach (var (type, legends) in _typeDict.OrderBy(static kind => ConfigLoader.LegendTypeMap[kind.Key].order))
        {
            if (!_typeWidgets.TryGetValue(type, out var row) && (row = UIManager.CreateWidgetSync<LegendListWidget>()) is { RootElement: { } root })
            {
                _typeWidgets[type] = row;
                View.legendListScrollView.AddElement(root);
            }
            row?.SetInfo(type, legends.Length);
            row?.RootElement!.BringToFront();
        }
    }
}
