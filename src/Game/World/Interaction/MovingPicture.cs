using Engine.Drawing;

namespace Veyra.World.Interaction;

/// A screen on which one picture after the other is shown, while the view wanders over it. It looks against its object's forward axis.
public sealed class MovingPicture : QuadSource
{
    /// Seconds for each picture, and in which the next one comes out of the dark.
    const float Length = 7, Fade = 0.6f;

    /// Of a picture, that is seen at once.
    const float Share = 0.72f;

    readonly Material own = new("Picture") { Blend = Blend.Alpha };
    int shown = -1;

    public MovingPicture() => Material = own;

    public Texture[] Pictures { get; set; } = [];

    /// Metres.
    public Vector2 Size { get; set; } = Vector2.One;

    public override Bounds WorldBounds => Bounds.Around(Transform.Position, new Vector3(Size.Length()));

    protected override void Write(QuadWriter quads)
    {
        if (Pictures.Length == 0)
            return;
        var time = (float)(Time.Now % (Length * Pictures.Length));
        var next = Math.Min((int)(time / Length), Pictures.Length - 1);
        if (shown != next)
            own.Values.Set(Property.MainTexture, Pictures[shown = next]);
        var passed = time % Length;
        var light = (byte)(255 * Math.Clamp(MathF.Min(passed, Length - passed) / Fade, 0, 1));
        var way = (1 - Share) * passed / Length;
        // Every other one goes back.
        var left = next % 2 == 0 ? way : 1 - Share - way;
        var top = (1 - Share) / 2;
        var (x, y) = (Transform.Right * (Size.X / 2), Transform.Up * (Size.Y / 2));
        var center = Transform.Position;
        var color = new Color32(light, light, light);
        quads.Add(center - x - y, center - x + y, center + x + y, center + x - y, color, color, 255, new Vector4(left, top, left + Share, top + Share));
    }
}
