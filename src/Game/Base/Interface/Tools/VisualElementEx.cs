using Engine.Interface;

namespace Veyra.Base.Interface;

public static class VisualElementEx
{
    public static void SetBorderColor(this Element element, Color color) => element.Style.BorderColor = color;

    /// <summary>Removes the child. Returns false if the parent doesn't contain it.</summary>
    public static bool TryRemove(Element parent, Element? child) =>
        child != null && child != parent && parent.Holds(child) && child.Parent!.TryRemove(child);
}
