/*
 * Turns each pair of neighbouring points into one quad, whose corners lie half the width to either
 * side as SideAt works out; quads that meet at a point share its offset, so the ribbon has no gaps
 * at bends.
 */
namespace Engine.Drawing;

/// <summary>
/// Draws a ribbon through points in world space that always faces the camera, such as a bullet's trace, a rope or a route.
/// </summary>
public sealed class Line : QuadSource
{
    public Line() => Material = Material.Plain;

    public List<Vector3> Points { get; } = [];

    /// <summary>Width in metres.</summary>
    public float Width { get; set; } = 0.05f;

    public Color32 Start { get; set; } = new(255, 255, 255);

    public Color32 End { get; set; } = new(255, 255, 255);

    public byte Glow { get; set; } = 255;

    public override Bounds WorldBounds
    {
        get
        {
            var bounds = Bounds.Empty;
            foreach (var point in Points)
                bounds = bounds.With(point);
            return bounds;
        }
    }

    protected internal override void Write(QuadWriter quads)
    {
        for (var i = 1; i < Points.Count; i++)
        {
            var from = Points[i - 1];
            var to = Points[i];
            var before = SideAt(i - 1, quads.Eye);
            var after = SideAt(i, quads.Eye);
            // Colours blend by point index, not by length: with five points, the second quad runs
            // from 0.25 to 0.5. The loop needs two points, so the divisor is at least 1.
            var (left, right) = (Color32.Mix(Start, End, (i - 1f) / (Points.Count - 1)),
                Color32.Mix(Start, End, (float)i / (Points.Count - 1)));
            quads.Add(from - before, from + before, to + after, to - after, left, right, Glow, new Vector4(0, 0, 1, 1));
        }
    }

    Vector3 SideAt(int point, Vector3 eye)
    {
        var along = Points[Math.Min(point + 1, Points.Count - 1)] - Points[Math.Max(point - 1, 0)];
        var side = Vector3.Cross(eye - Points[point], along);
        // Normalizing a zero vector would give NaN, so the ribbon narrows to nothing where it
        // points straight at the eye.
        return side.LengthSquared() < 1e-12f ? Vector3.Zero : Vector3.Normalize(side) * (Width / 2);
    }
}
