using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A ring-shaped progress bar: a track, and an arc on it whose length shows the value.</summary>
public class MArcProgress : Element
{
    public const string UssClassName = "m-arc-progress", UssTrackClassName = "m-arc-progress__track",
        UssFillClassName = "m-arc-progress__fill";

    float share;

    public MArcProgress()
    {
        Picking = Picking.Ignore;
        AddClass(UssClassName);
        track = new MArc { Name = "track" };
        track.AddClass(UssTrackClassName);
        fill = new MArc { Name = "fill" };
        fill.AddClass(UssFillClassName);
        track.Style.Position = fill.Style.Position = Position.Absolute;
        SetChildrenAutoSize();
        Add(track);
        Add(fill);
    }

    public MArc track { get; }

    public MArc fill { get; }

    public float trackStartAngle { get => track.startAngle; set => track.startAngle = value; }
    public float trackEndAngle { get => track.endAngle; set => track.endAngle = value; }
    public float trackWidth { get => track.arcWidth; set => track.arcWidth = value; }
    public Color trackColor { get => track.arcColor; set => track.arcColor = value; }
    public float trackRadius { get => track.arcRadius; set => track.arcRadius = value; }
    public float fillWidth { get => fill.arcWidth; set => fill.arcWidth = value; }
    public Color fillColor { get => fill.arcColor; set => fill.arcColor = value; }
    public float fillRadius { get => fill.arcRadius; set => fill.arcRadius = value; }

    /// <summary>The angle in degrees at which the fill begins. A change takes effect when <see cref="value"/> is set next.</summary>
    public float fillStartAngle { get; set; }

    /// <summary>The angle in degrees at which the fill ends. A change takes effect when <see cref="value"/> is set next.</summary>
    public float fillEndAngle { get; set; }

    /// <summary>
    /// Whether the fill grows from its end angle towards its start angle. A change takes effect when <see cref="value"/> is set next.
    /// </summary>
    public bool anticlockwise { get; set; }

    /// <summary>The progress from 0 to 1.</summary>
    public float value
    {
        get => share;
        set
        {
            share = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            var length = share * (fillEndAngle - fillStartAngle);
            (fill.startAngle, fill.endAngle) = anticlockwise ? (fillEndAngle - length, fillEndAngle)
                : (fillStartAngle, fillStartAngle + length);
        }
    }

    public void SetChildrenAutoSize()
    {
        track.Style.Width = track.Style.Height = Length.Percent(100);
        fill.Style.Width = fill.Style.Height = Length.Percent(100);
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        trackStartAngle = from.Number("track-start-angle");
        trackEndAngle = from.Number("track-end-angle");
        trackWidth = from.Number("track-width");
        trackColor = from.Color("track-color", Color.Black);
        trackRadius = from.Number("track-radius");
        fillStartAngle = from.Number("fill-start-angle");
        fillEndAngle = from.Number("fill-end-angle");
        fillWidth = from.Number("fill-width");
        fillColor = from.Color("fill-color", Color.Black);
        fillRadius = from.Number("fill-radius");
        anticlockwise = from.Flag("anticlockwise");
        value = from.Number("value", 1);
    }
}
