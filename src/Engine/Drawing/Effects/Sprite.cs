namespace Engine.Drawing;

/// A picture in the world: a sign, a name above a head, a small panel.
public sealed class Sprite : QuadSource
{
    Material own = new("Picture") { Blend = Blend.Alpha, IsTwoSided = true };

    public Sprite() => Material = own;

    /// In metres, around the object's place.
    public Vector2 Size { get; set; } = Vector2.One;

    /// Turns to every camera; otherwise it looks against its object's forward axis, towards who stands before it.
    public bool FacesCamera { get; set; }

    public Color32 Color { get; set; } = new(255, 255, 255);

    /// 255 shows the picture's own colours at any time of day.
    public byte Glow { get; set; } = 255;

    public Texture Texture
    {
        set => own.Values.Set(Property.MainTexture, value);
    }

    /// A picture of the interface, whose colours are multiplied by their alpha.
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
