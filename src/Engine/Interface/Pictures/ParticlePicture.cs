using Engine.Drawing;

namespace Engine.Interface;

/// <summary>Draws particles around the upper left corner of an element. One metre is one unit of the canvas.</summary>
public sealed class ParticlePicture(Particles particles, Texture texture) : ElementPicture
{
    internal override void Write(QuadWriter to, Element element, Rect box, float radius)
    {
        particles.Advance();
        foreach (var (place, size, color) in particles.Now())
            to.AddTexture(texture, new Vector4(0, 0, texture.Width, texture.Height),
                new Rect(place.X - size / 2, -place.Y - size / 2, size, size),
                new Color(color.R / 255f, color.G / 255f, color.B / 255f, color.A / 255f));
    }
}
