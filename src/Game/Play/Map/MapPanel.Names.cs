using Engine.Interface;

namespace Veyra.Play.Map;

/// A name that would lie over another one, or below the list, stays away until the map is nearer or moved. Those of people come first.
public sealed partial class MapPanel
{
    readonly List<Rect> namesSeen = [];

    void SpreadNames()
    {
        namesSeen.Clear();
        var list = View.legendListScrollView.ContentContainer.WorldBox;
        if (list.Width > 0)
            namesSeen.Add(new Rect(0, 0, list.Right, list.Bottom));
        foreach (var legend in legendWidgets)
            if (legend is MapPlayerLegendWidget)
                ShowIfFree(legend);
        foreach (var legend in legendWidgets)
            if (legend is not MapPlayerLegendWidget && (legend.LegendInfo!.IsArea || curScale >= ScaleOfNames))
                ShowIfFree(legend);
    }

    void ShowIfFree(ILegendWidget legend)
    {
        var box = legend.NameLabel.WorldBox;
        if (!(box.Width > 0))
            return;
        var isFree = true;
        foreach (var seen in namesSeen)
            isFree &= box.X > seen.Right || box.Right < seen.X || box.Y > seen.Bottom || box.Bottom < seen.Y;
        if (isFree)
            namesSeen.Add(box);
        legend.NameLabel.Style.Opacity = isFree ? 1 : 0;
    }
}
