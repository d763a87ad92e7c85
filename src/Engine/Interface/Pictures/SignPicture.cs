namespace Engine.Interface;

/// <summary>A vector icon, given by its name. It is white and can be tinted.</summary>
public sealed class SignPicture(string name) : ElementPicture
{
    public string Name => name;

    public override Vector2 Size => new(Signs.Grid);

    internal override void Write(QuadWriter to, Element element, Rect box, float radius)
    {
        var (_, area) = Fit(Size, box, BackgroundSize.Contain);
        var pixels = (int)MathF.Round(area.Width * to.Scale);
        if (pixels > 0)
            to.AddPixels(Signs.Get(name, pixels), area.Position, element[StyleProperty.BackgroundTint].Color);
    }
}
