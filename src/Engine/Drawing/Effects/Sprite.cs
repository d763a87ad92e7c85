namespace Engine.Drawing;

/// <summary>Shows a picture in the world, such as a sign, a name above a head or a small panel.</summary>
public sealed class Sprite : QuadSource
{
    Material own = new("Picture") { Blend = Blend.Alpha, IsTwoSided = true };

    public Sprite() => Material = own;

    /// <summary>Width and height in metres, centred on the object.</summary>
    public Vector2 Size { get; set; } = Vector2.One;

    /// <summary>Whether the picture turns towards each camera. If not, it faces against the object's forward axis.</summary>
    public bool FacesCamera { get; set; }

    public Color32 Color { get; set; } = new(255, 255, 255);

    /// <summary>Brightness without daylight: 255 shows the picture's own colours at any time of day.</summary>
    public byte Glow { get; set; } = 255;

    public Texture Texture
    {
        set => own.Values.Set(Property.MainTexture, value);
    }

    /// <summary>Sets a texture of the interface, whose colours are premultiplied by alpha.</summary>
    public Texture Painted
    {
        set
        {
            Material = own = new Material("Picture", "PAINTED") { Blend = Blend.Alpha, IsTwoSided = true };
            Texture = value;
        }
    }

    public override Bounds WorldBounds => Bounds.Around(Transform.Position, new Vector3(Size.Length()));

    protected internal override void Write(QuadWriter quads)
    {
        var (right, up) = FacesCamera ? (quads.Right, quads.Up) : (Transform.Right, Transform.Up);
        var center = Transform.Position;
        var x = right * (Size.X / 2);
        var y = up * (Size.Y / 2);
        quads.Add(center - x - y, center - x + y, center + x + y, center + x - y, Color, Glow);
    }
}
