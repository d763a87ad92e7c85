namespace Engine.Drawing;

/// <summary>Draws hailstones. Half of them are falling; the others have landed and bounce.</summary>
public sealed class Hail() : Downfall(1800, fall * 15)
{
    /// <summary>Bounces per second.</summary>
    const float Hops = 2.4f;

    /// <summary>Average height of a bounce in metres.</summary>
    const float HopHeight = 0.3f;

    static readonly Vector3 fall = Vector3.Normalize(new Vector3(0.12f, -1, 0.04f));
    static readonly Color32 color = new(244, 250, 255);

    /// <summary>Moves a landed hailstone to another position with each bounce.</summary>
    protected override Vector3 Drift(int number, float time) =>
        number % 2 == 0 ? default : new Vector3(7.31f, 0, 11.87f) * MathF.Floor(HopOf(number, time));

    protected override void Write(QuadWriter quads, int number, Vector3 at, float distance, float height)
    {
        var size = MathF.Max(0.01f, distance * 0.0024f);
        var shown = color.WithAlpha(ThinNear(240 - 9 * distance, distance));
        if (number % 2 == 1)
        {
            var way = HopOf(number, (float)(Time.Now % 3600)) % 1;
            quads.AddFacing(at with { Y = at.Y - height + 0.17f + HopHeight * (0.4f + number % 7 * 0.1f) * 4 * way * (1 - way) },
                size * 1.4f, shown, glow: 90);
        }
        else if (height > 0)
            quads.AddStreak(at, fall * 0.1f, size, shown, glow: 90);
    }

    static float HopOf(int number, float time) => time * Hops + number * 0.618f;
}
