using Engine.Drawing;

namespace Engine.Interface;

/// <summary>Shows a texture that is already loaded, or a render target.</summary>
public sealed class TexturePicture(Texture texture) : ElementPicture
{
    public Texture Texture => texture;

    public override Vector2 Size => new(texture.Width, texture.Height);

    internal override void Write(QuadWriter to, Element element, Rect box, float radius) =>
        Write(to, element, texture, box, radius, !texture.IsTarget);
}
