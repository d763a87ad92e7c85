using Engine.Interface;

namespace RUI;

/// <summary>
/// Connects an object of a template with an element of the interface. The element is placed in that of the parent object, and is visible
/// while its object is active.
/// </summary>
public class RElement : Behaviour
{
    Element? element;

    public string[] Classes { get; set; } = [];

    /// <summary>Position on the canvas. Sizes and positions that are null follow from the content.</summary>
    public float? Left { get; set; }

    public float? Top { get; set; }

    public float? Width { get; set; }

    public float? Height { get; set; }

    public Element Element => element ??= Place(Make());

    /// <summary>The element, or null if it hasn't been created yet.</summary>
    protected Element? Made => element;

    protected virtual Element Make() => new();

    protected override void Awake() => _ = Element;

    protected override void OnEnable() => Element.IsShown = true;

    protected override void OnDisable() => Element.IsShown = false;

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
        // In a list, the element keeps its height, regardless of the number of entries.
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
