/*
 * Shows its texture as the background of a plain element that ignores the mouse.
 */
using Engine.Drawing;
using Engine.Interface;

namespace RUI;

/// <summary>Shows a texture without any changes.</summary>
public sealed class RRawImage : RElement
{
    public Texture? Texture
    {
        get;
        set
        {
            field = value;
            // Before the element exists the texture is only stored, and Make applies it later.
            if (Made is { } image)
                Show(image);
        }
    }

    protected override Element Make()
    {
        var image = new Element { Picking = Picking.Ignore };
        Show(image);
        return image;
    }

    void Show(Element image) => image.Style.BackgroundImage = Texture == null ? null : new TexturePicture(Texture);
}
