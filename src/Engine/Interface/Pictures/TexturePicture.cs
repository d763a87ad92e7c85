using Engine.Drawing;

namespace Engine.Interface;

/// A texture that code has at hand, also one that a camera draws.
public sealed class TexturePicture(Texture texture) : ElementPicture
{
    public Texture Texture => texture;

    public override Vector2 Size => new(texture.Width, texture.Height);

    internal override void Write(QuadWriter to, Element element, Rect box, float radius) =>
        Write(to, element, texture, box, radius, !texture.IsTarget);
}
