using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Engine.Interface;

/// The top of a tree that is shown, on the screen or in a picture of its own. Its canvas is 1080 high unless told otherwise.
public sealed class Root : Element
{
    readonly List<InterfaceQuad> quads = [];
    Vector2 pixels;

    public Root()
    {
        Picking = Picking.Ignore;
        AddClass(":root");
        Attach(this);
    }

    /// Higher ones lie above. Takes effect when the root is shown.
    public int Order { get; init; }

    public float CanvasHeight { get; init; } = 1080;

    /// Drawn into this picture instead of onto the screen.
    public RenderTarget? Target { get; set; }

    /// From pixels of the screen to the canvas. Not a number where the pointer is not over it.
    public Func<Vector2, Vector2>? FromScreen { get; set; }

    /// The way back, for a root whose target something on the screen shows.
    public Func<Vector2, Vector2>? ToScreen { get; set; }

    public float PixelsPerUnit => pixels.Y / CanvasHeight;

    internal List<(Element Element, Rect Old)> Moved { get; } = [];

    internal bool HasChanged { get; private set; } = true;

    internal List<InterfaceQuad> Quads => quads;

    /// The topmost element there, in units of the canvas.
    public Element? PickAt(Vector2 point) => float.IsFinite(point.X + point.Y) ? Pick(point) : null;

    /// All elements there, from the top down.
    public void PickAll(Vector2 point, List<Element> into)
    {
        if (float.IsFinite(point.X + point.Y))
            Pick(point, into);
    }

    internal void MarkChanged() => HasChanged = true;

    internal Vector2 ToCanvas(Vector2 screen) =>
        FromScreen != null ? FromScreen(screen) : Target != null ? new Vector2(float.NaN) : screen / PixelsPerUnit;

    /// Styles, layout, events of the layout, then the pieces to draw. True when the picture is another one.
    internal bool Update(Vector2 screenSize)
    {
        var size = Target == null ? screenSize : new Vector2(Target.Width, Target.Height);
        if (size != pixels)
        {
            pixels = size;
            // The smallest letters may have another size now.
            foreach (var element in Walk())
                element.MarkLayout();
        }
        if (!HasChanged)
            return false;
        HasChanged = false;
        StyleResolver.Update(this);
        FlexLayout.Run(this, pixels / PixelsPerUnit);
        // What the handlers change, the next layout takes up.
        for (var i = 0; i < Moved.Count; i++)
        {
            var (element, old) = Moved[i];
            if (element.Root == this)
                element.Send(new GeometryChangedEvent(old, element.Box));
        }
        Moved.Clear();
        quads.Clear();
        new QuadWriter(quads, PixelsPerUnit, pixels, Target).Write(this);
        if (Target != null)
            Target.Version++;
        return true;
    }
}
