using Engine.Drawing;

namespace Engine.Interface;

/// What lies behind the element in a picture of the whole screen: like frosted glass, when that picture is blurred.
public sealed class BackdropPicture(Texture screen) : ElementPicture
{
    public override Vector2 Size => new(screen.Width, screen.Height);

    internal override void Write(QuadWriter to, Element element, Rect box, float radius)
    {
        var behind = to.ShareOfScreen(box);
        to.AddTexture(screen,
            new Vector4(behind.X * screen.Width, behind.Y * screen.Height, behind.Width * screen.Width, behind.Height * screen.Height),
            box, element[StyleProperty.BackgroundTint].Color, isStraight: false, radius: radius);
    }
}
