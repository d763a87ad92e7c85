using Engine.Interface;

namespace RUI;

/// One element of a screen, as a part of a template's object. It lies within the element of the object above, and shows while its object is
/// active.
public class RElement : Behaviour
{
    Element? element;

    public string[] Classes { get; set; } = [];

    /// In units of the canvas; what has none takes what its content needs.
    public float? Left { get; set; }

    public float? Top { get; set; }

    public float? Width { get; set; }

    public float? Height { get; set; }

    public Element Element => element ??= Place(Make());

    /// Null before it is needed.
    protected Element? Made => element;

    protected virtual Element Make() => new();

    protected override void Awake() => _ = Element;

    protected override void OnEnable() => Element.Style.Display = Display.Flex;

    protected override void OnDisable() => Element.Style.Display = Display.None;

    protected override void OnDestroy() => element?.Parent?.TryRemove(element);

    Element Place(Element made)
    {
        made.Name = Object.Name;
        foreach (var name in Classes)
            made.AddClass(name);
        if (Left != null || Top != null)
            made.Style.Position = Position.Absolute;
        if (Left is { } left)
            made.Style.Left = left;
        if (Top is { } top)
            made.Style.Top = top;
        if (Width is { } width)
            made.Style.Width = width;
        // In a list it keeps its height, however many there are.
        if (Height is { } height)
            (made.Style.Height, made.Style.FlexShrink) = (height, 0);
        for (var above = Transform.Parent; above != null; above = above.Parent)
            if (above.Object.Get<RElement>() is { } holder)
            {
                holder.Element.Content.Add(made);
                return made;
            }
        PanelManager.Inst.LayerOf(PanelLayer.SystemLayer).Add(made);
        return made;
    }
}
