using Engine.Interface;

namespace Veyra.Base.Interface;

public static class VisualElementEx
{
    public static void SetBorderColor(this Element element, Color color) => element.Style.BorderColor = color;

    /// False when the child does not lie inside of the parent.
    public static bool TryRemove(Element parent, Element? child) =>
        child != null && child != parent && parent.Holds(child) && child.Parent!.TryRemove(child);
}
