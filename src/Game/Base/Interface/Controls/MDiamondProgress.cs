/*
 * Builds the diamond from a square turned by 45 degrees, with four thin bars along its sides. The
 * constructor creates the parts, ReadAttributes stores the sizes and colours and lets PlaceParts
 * lay them out, and SetValue scales the bars to show the progress. The edge index ties together
 * the origins, the bars and the Place calls, so their order must stay the same in all three.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A diamond-shaped progress bar. Its four edges fill one after the other, counter-clockwise from the top.</summary>
public class MDiamondProgress : Element
{
    public const string backgroundUssClassName = "diamond-progressbar__background", contentUssClassName = "diamond-progressbar__content",
        progressBarClassName = "diamond-progressbar__progressbar";

    /// <summary>The point from which each edge grows, in percent of its size.</summary>
    static readonly Vector2[] origins = [new(50, 0), new(0, 50), new(50, 100), new(100, 50)];

    readonly Element background = new() { Name = "background" };
    readonly Element content = new() { Name = "content" };
    readonly Element[] edges = new Element[4];

    public MDiamondProgress()
    {
        background.AddClass(backgroundUssClassName);
        content.AddClass(contentUssClassName);
        background.Style.Position = Position.Absolute;
        background.Style.Rotate = content.Style.Rotate = 45;
        Add(background);
        Add(content);
        for (var i = 0; i < edges.Length; i++)
        {
            edges[i] = new Element { Name = $"edge{i + 1}" };
            edges[i].AddClass(progressBarClassName);
            edges[i].Style.Position = Position.Absolute;
            edges[i].Style.TransformOrigin = new Length2(Length.Percent(origins[i].X), Length.Percent(origins[i].Y));
            // The bars are children of the content, so they turn with it and can be placed as in
            // an upright square.
            content.Add(edges[i]);
        }
    }

    /// <summary>
    /// Setting these properties only stores the values. PlaceParts applies sizes and colours when
    /// attributes are read, and SetValue applies the progress.
    /// </summary>
    public float trackWidth { get; set; }
    public float trackLength { get; set; }
    public Color trackColor { get; set; } = Color.Clear;
    public float fillWidth { get; set; }
    public float fillLength { get; set; }
    public Color fillColor { get; set; } = Color.White;
    public float value { get; set; }

    /// <summary>Sets the progress from 0 to 1. Each edge shows a quarter of it.</summary>
    public void SetValue(float val)
    {
        // NaN is caught first, because Clamp would pass it through.
        value = float.IsNaN(val) ? 0 : Math.Clamp(val, 0, 1);
        for (var i = 0; i < edges.Length; i++)
        {
            // At 0.6, 4 * value is 2.4: edges 0 and 1 are full, edge 2 is scaled to 0.4 and edge 3
            // to 0.
            var share = Math.Clamp(4 * value - i, 0, 1);
            // Even edges are upright in the unturned square and grow in height; odd ones lie flat
            // and grow in width.
            edges[i].Style.Scale = i % 2 == 0 ? new Vector2(1, share) : new Vector2(share, 1);
        }
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        trackWidth = from.Number("track-width");
        trackLength = from.Number("track-length");
        trackColor = from.Color("track-color", Color.Clear);
        fillWidth = from.Number("fill-width");
        fillLength = from.Number("fill-length");
        fillColor = from.Color("fill-color", Color.White);
        PlaceParts();
        SetValue(from.Number("value"));
    }

    void PlaceParts()
    {
        background.Style.Width = background.Style.Height = trackLength;
        background.Style.BorderWidth = trackWidth;
        background.Style.BorderColor = trackColor;
        content.Style.Width = content.Style.Height = fillLength;
        // Each bar leaves out one corner, which its neighbour covers, so the bars don't overlap.
        // With length 100 and width 10, rest is 90: the left bar spans 10 to 100 downwards, and
        // the bottom bar 10 to 100 across.
        var rest = fillLength - fillWidth;
        Place(0, 0, fillWidth, fillWidth, rest);
        Place(1, fillWidth, rest, rest, fillWidth);
        Place(2, rest, 0, fillWidth, rest);
        Place(3, 0, 0, rest, fillWidth);
    }

    void Place(int edge, float left, float top, float width, float height)
    {
        var style = edges[edge].Style;
        style.Left = left;
        style.Top = top;
        style.Width = width;
        style.Height = height;
        style.BackgroundColor = fillColor;
    }
}
