using Engine.Drawing;

namespace Engine.Interface;

/// <summary>Shows the part of a full-screen image that lies behind the element. With a blurred image it looks like frosted glass.</summary>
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
