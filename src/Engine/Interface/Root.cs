using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Engine.Interface;

/// <summary>The root of a tree that is shown on the screen or in a render target. Its canvas is 1080 units high by default.</summary>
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

    /// <summary>Roots with a higher order are drawn on top. Must be set before the root is shown.</summary>
    public int Order { get; init; }

    public float CanvasHeight { get; init; } = 1080;

    /// <summary>If set, the tree is drawn into this texture instead of onto the screen.</summary>
    public RenderTarget? Target { get; set; }

    /// <summary>
    /// Converts screen pixels to the canvas, or to NaN where the pointer isn't over it. Needed for roots with a <see cref="Target"/> to
    /// receive pointers.
    /// </summary>
    public Func<Vector2, Vector2>? FromScreen { get; set; }

    /// <summary>Converts a point on the canvas to screen pixels. The inverse of <see cref="FromScreen"/>.</summary>
    public Func<Vector2, Vector2>? ToScreen { get; set; }

    public float PixelsPerUnit => pixels.Y / CanvasHeight;

    internal List<(Element Element, Rect Old)> Moved { get; } = [];

    internal bool HasChanged { get; private set; } = true;

    internal List<InterfaceQuad> Quads => quads;

    /// <summary>Returns the topmost element at a point on the canvas.</summary>
    public Element? PickAt(Vector2 point) => float.IsFinite(point.X + point.Y) ? Pick(point) : null;

    /// <summary>Adds all elements at a point on the canvas, from top to bottom.</summary>
    public void PickAll(Vector2 point, List<Element> into)
    {
        if (float.IsFinite(point.X + point.Y))
            Pick(point, into);
    }

    internal void MarkChanged() => HasChanged = true;

    internal Vector2 ToCanvas(Vector2 screen) =>
        FromScreen != null ? FromScreen(screen) : Target != null ? new Vector2(float.NaN) : screen / PixelsPerUnit;

    /// <summary>
    /// Updates styles and layout, sends layout events and creates the quads to draw. Returns true if the quads have changed.
    /// </summary>
    internal bool Update(Vector2 screenSize)
    {
        var size = Target == null ? screenSize : new Vector2(Target.Width, Target.Height);
        if (size != pixels)
        {
            pixels = size;
            // The smallest font size depends on the resolution, so all text is measured again.
            foreach (var element in Walk())
                element.MarkLayout();
        }
        if (!HasChanged)
            return false;
        HasChanged = false;
        StyleResolver.Update(this);
        FlexLayout.Run(this, pixels / PixelsPerUnit);
        // If handlers of these events change the tree, the changes are included in the next layout.
        for (var i = 0; i < Moved.Count; i++)
        {
            var (element, old) = Moved[i];
            if (element.Root == this)
                element.Send(new GeometryChangedEvent(old, element.Box));
        }
        Moved.Clear();
        quads.Clear();
        new QuadWriter(quads, PixelsPerUnit, pixels, Target).Write(this);
        // A target is only cleared when something is drawn into it, so an empty tree draws an invisible quad.
        if (Target != null && quads.Count == 0)
            quads.Add(new InterfaceQuad(Texture.White, default, default, Opacity: 0) { Target = Target });
        if (Target != null)
            Target.Version++;
        return true;
    }
}
