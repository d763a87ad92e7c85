/*
 * Collects coloured line segments through static calls and draws them as thin quads that face the
 * camera. Boxes and spheres are broken into segments, and each segment passes through Draw, which
 * stores it in one shared instance. The frame number stored with the list ties it to the current
 * frame: the first Draw of a later frame empties the list, so shapes must be drawn again every
 * frame.
 */
namespace Engine.Drawing;

/// <summary>Draws lines for one frame, for debugging.</summary>
public sealed class DebugLines : QuadSource
{
    const int CircleParts = 24;

    /// <summary>Width of a line in metres per metre of distance, so that all lines look equally wide.</summary>
    const float Width = 0.002f;

    static DebugLines? shown;

    readonly List<(Vector3 From, Vector3 To, Color32 Color)> lines = [];
    int frame;

    public DebugLines() => Material = Material.Plain;

    public override Bounds WorldBounds
    {
        get
        {
            // Old lines stay in the list until the next Draw, and Write does not check their age;
            // only these empty bounds mark them as outdated.
            var bounds = Bounds.Empty;
            if (frame == Time.Frame)
                foreach (var (from, to, _) in lines)
                    bounds = bounds.With(from).With(to);
            return bounds;
        }
    }

    public static void Draw(Vector3 from, Vector3 to, Color32 color)
    {
        var all = shown.Alive() ?? (shown = new SceneObject("Debug lines").Add<DebugLines>());
        if (all.frame != Time.Frame)
            all.lines.Clear();
        all.frame = Time.Frame;
        all.lines.Add((from, to, color));
    }

    public static void DrawBox(Bounds box, Color32 color)
    {
        // Bits 1, 2 and 4 of a corner number choose the maximum of X, Y and Z. Joining corners
        // only where a bit is clear gives each of the 12 edges once, such as 1 to 3 along Y.
        for (var corner = 0; corner < 8; corner++)
            for (var axis = 1; axis < 8; axis <<= 1)
                if ((corner & axis) == 0)
                    Draw(Corner(corner), Corner(corner | axis), color);

        Vector3 Corner(int i) =>
            new((i & 1) == 0 ? box.Min.X : box.Max.X, (i & 2) == 0 ? box.Min.Y : box.Max.Y, (i & 4) == 0 ? box.Min.Z : box.Max.Z);
    }

    /// <summary>Draws a sphere as three circles around the axes.</summary>
    public static void DrawSphere(Vector3 center, float radius, Color32 color)
    {
        for (var i = 0; i < CircleParts; i++)
        {
            var ((a, b), (c, d)) = (MathF.SinCos(MathF.Tau * i / CircleParts), MathF.SinCos(MathF.Tau * (i + 1) / CircleParts));
            Draw(center + new Vector3(a, b, 0) * radius, center + new Vector3(c, d, 0) * radius, color);
            Draw(center + new Vector3(a, 0, b) * radius, center + new Vector3(c, 0, d) * radius, color);
            Draw(center + new Vector3(0, a, b) * radius, center + new Vector3(0, c, d) * radius, color);
        }
    }

    protected internal override void Write(QuadWriter quads)
    {
        foreach (var (from, to, color) in lines)
        {
            var side = Vector3.Cross(quads.Eye - from, to - from);
            // A line that has no length or points at the eye gives a cross product near zero,
            // which cannot be normalized.
            if (side.LengthSquared() < 1e-12f)
                continue;
            side = Vector3.Normalize(side) * (Width / 2);
            // Each end is widened by its own distance: 0.02 m at 10 m.
            var (left, right) = (side * Vector3.Distance(quads.Eye, from), side * Vector3.Distance(quads.Eye, to));
            quads.Add(from - left, from + left, to + right, to - right, color, color, 255, new Vector4(0, 0, 1, 1));
        }
    }
}
