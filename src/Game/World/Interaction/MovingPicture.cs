using Engine.Drawing;

namespace Veyra.World.Interaction;

/// <summary>A screen that shows several pictures in turn and pans slowly over each. It faces along its forward axis.</summary>
public sealed class MovingPicture : QuadSource
{
    /// <summary>Seconds for each picture.</summary>
    const float Length = 7;

    /// <summary>Seconds for fading a picture in or out.</summary>
    const float Fade = 0.6f;

    /// <summary>Share of a picture's width and height that is visible at a time.</summary>
    const float Share = 0.72f;

    readonly Material own = new("Picture") { Blend = Blend.Alpha };
    int shown = -1;

    public MovingPicture() => Material = own;

    public Texture[] Pictures { get; set; } = [];

    /// <summary>Width and height of the picture in metres.</summary>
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
        // Every second picture pans in the opposite direction.
        var left = next % 2 == 0 ? way : 1 - Share - way;
        var top = (1 - Share) / 2;
        var (x, y) = (Transform.Right * (Size.X / 2), Transform.Up * (Size.Y / 2));
        var center = Transform.Position;
        var color = new Color32(light, light, light);
        var area = new Vector4(left, top, left + Share, top + Share);
        quads.Add(center - x - y, center - x + y, center + x + y, center + x - y, color, color, 255, area);
    }
}
