namespace Engine.Interface;

/// <summary>Draws a dashed line with as many dashes as fit into the element. It is white and can be tinted.</summary>
public sealed class DashPicture(float length, float gap) : ElementPicture
{
    internal static DashPicture? Read(string text) =>
        StyleReader.ManyPixels(text) is { Numbers: { X: > 0, Y: >= 0 } numbers } ? new DashPicture(numbers.X, numbers.Y) : null;

    internal override void Write(QuadWriter to, Element element, Rect box, float radius)
    {
        var skin = Skins.Box(box.Height / 2 * to.Scale);
        var tint = element[StyleProperty.BackgroundTint].Color;
        for (var x = 0f; x + length <= box.Width + 0.5f; x += length + gap)
            to.AddSkin(skin, box with { X = x, Width = length }, tint);
    }
}
