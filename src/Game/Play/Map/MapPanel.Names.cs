using Engine.Interface;

namespace Veyra.Play.Map;

/// A name that would lie over another one, or below the list, stays away until the map is nearer or moved. Those of people come first.
/// Names stand below their signs, or above them where the sign of something else covers that place.
public sealed partial class MapPanel
{
    readonly List<Rect> namesSeen = [], signsSeen = [];

    void SpreadNames()
    {
        namesSeen.Clear();
        var list = View.legendListScrollView.ContentContainer.WorldBox;
        if (list.Width > 0)
            namesSeen.Add(new Rect(0, 0, list.Right, list.Bottom));
        signsSeen.Clear();
        foreach (var legend in legendWidgets)
            if (!legend.LegendInfo!.IsArea)
                signsSeen.Add(legend.Sign.WorldBox);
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
        if (!legend.LegendInfo!.IsArea)
            box = FindPlace(legend, box);
        var isFree = IsFree(box, namesSeen);
        if (isFree)
            namesSeen.Add(box);
        legend.NameLabel.Style.Opacity = isFree ? 1 : 0;
    }

    /// <summary>Puts the name below its sign or above it, and returns the box that it has there.</summary>
    Rect FindPlace(ILegendWidget legend, Rect now)
    {
        var sign = legend.Sign.WorldBox;
        var below = now with { Y = now.Y + legend.NameRise };
        var above = now with { Y = sign.Y - now.Height };
        var isAbove = !IsFree(below, signsSeen, except: sign) && IsFree(above, signsSeen, except: sign) && IsFree(above, namesSeen);
        legend.NameRise = isAbove ? below.Y - above.Y : 0;
        legend.NameLabel.Style.Translate = new Length2(0, -legend.NameRise);
        return isAbove ? above : below;
    }

    static bool IsFree(Rect box, List<Rect> seen, Rect except = default)
    {
        foreach (var other in seen)
            if (other != except && box.X <= other.Right && box.Right >= other.X && box.Y <= other.Bottom && box.Bottom >= other.Y)
                return false;
        return true;
    }
}
