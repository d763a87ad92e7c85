using Engine.Interface;

namespace Veyra.Play.Map;

/// <summary>
/// Hides names that would overlap others or the list, and marks that lie on the title. Names of people come first. Names of places are
/// below their icons, or above them if there is no room below. Names of areas only move if a mark lies on them.
/// </summary>
public sealed partial class MapPanel
{
    readonly List<Rect> namesSeen = [], signsSeen = [];

    void SpreadNames()
    {
        namesSeen.Clear();
        var list = View.legendListScrollView.ContentContainer.WorldBox;
        if (list.Width > 0)
            namesSeen.Add(new Rect(0, 0, list.Right, list.Bottom));
        // The title with its arrow is above the list.
        var title = new Rect(0, 0, list.Right, View.legendListScrollView.WorldBox.Y);
        signsSeen.Clear();
        foreach (var legend in legendWidgets)
        {
            var sign = legend.Sign.WorldBox;
            legend.RootElement!.Style.Visibility = sign.Overlaps(title) ? Visibility.Hidden : Visibility.Visible;
            if (legend.LegendInfo is { IsArea: false, sourceType: not MapLegendType.Player })
                signsSeen.Add(sign);
        }
        foreach (var legend in legendWidgets)
            if (legend is MapPlayerLegendWidget)
                ShowIfFree(legend);
        foreach (var legend in legendWidgets)
            if (legend is not MapPlayerLegendWidget && (legend.LegendInfo!.IsArea || curScale >= ScaleOfNames))
                ShowIfFree(legend);
    }

    void ShowIfFree(ILegendWidget legend)
    {
        var now = legend.NameLabel.WorldBox;
        if (!(now.Width > 0))
            return;
        var place = legend is MapPlayerLegendWidget ? IsFree(now, namesSeen) ? now : default
            : legend.LegendInfo!.IsArea ? FindPlaceOfArea(legend, now) : FindPlace(legend, now, legend.Sign.WorldBox);
        if (place != default)
            namesSeen.Add(place);
        legend.NameLabel.Style.Opacity = place != default ? 1 : 0;
        legend.NameLabel.Picking = place != default ? Picking.Position : Picking.Ignore;
    }

    /// <summary>
    /// Moves the name of an area below or above the mark that lies on it, or back to the middle of the area. Returns its box there, which
    /// is empty if another name is in the way.
    /// </summary>
    Rect FindPlaceOfArea(ILegendWidget legend, Rect now)
    {
        var middle = now with { Y = now.Y + legend.NameRise };
        foreach (var sign in signsSeen)
            if (sign.Overlaps(middle) && FindPlace(legend, now, sign) is var beside && beside != default)
                return beside;
        return IsFree(middle, namesSeen) ? Move(legend, now, middle) : default;
    }

    /// <summary>Moves the name to a free place below or above an icon. Returns its box there, which is empty if neither is free.</summary>
    Rect FindPlace(ILegendWidget legend, Rect now, Rect sign)
    {
        const float gap = 2;
        var (below, above) = (now with { Y = sign.Bottom + gap }, now with { Y = sign.Y - gap - now.Height });
        return IsFreeFor(below) ? Move(legend, now, below) : IsFreeFor(above) ? Move(legend, now, above) : default;

        bool IsFreeFor(Rect box) => IsFree(box, signsSeen, except: sign) && IsFree(box, namesSeen);
    }

    static Rect Move(ILegendWidget legend, Rect now, Rect place)
    {
        legend.NameRise += now.Y - place.Y;
        legend.NameLabel.Style.Translate = new Length2(0, -legend.NameRise);
        return place;
    }

    static bool IsFree(Rect box, List<Rect> seen, Rect except = default)
    {
        foreach (var other in seen)
            if (other != except && box.X <= other.Right && box.Right >= other.X && box.Y <= other.Bottom && box.Bottom >= other.Y)
                return false;
        return true;
    }
}
