using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>Draws the skid marks on one type of ground. New sections replace the oldest ones.</summary>
public sealed class SkidMarks : QuadSource
{
    public int maxMarks = 1024;

    /// <summary>Height of the marks above the ground in metres.</summary>
    public float groundOffset = 0.02f;

    /// <summary>Minimum squared distance in metres between two sections.</summary>
    public float minDistance = 0.1f;

    public Color32 color = new(12, 12, 14, 150);

    Section[] sections = [];
    Bounds bounds = Bounds.Empty;
    int numMarks;

    public override Bounds WorldBounds => bounds;

    public void Clean()
    {
        numMarks = 0;
        bounds = Bounds.Empty;
    }

    /// <summary>
    /// Adds a section and returns its index, which the next call needs to continue the mark. Returns -1 if the mark is interrupted.
    /// </summary>
    public int AddSkidMark(Vector3 position, Vector3 normal, float intensity, float width, int lastIndex)
    {
        if (intensity < 0 || position == default || normal == default)
            return -1;
        if (sections.Length != maxMarks)
            sections = new Section[maxMarks];
        if (lastIndex >= 0 && Vector3.DistanceSquared(position, At(lastIndex).Center) < minDistance)
            return lastIndex;
        ref var section = ref At(numMarks);
        section = new Section { Center = position + normal * groundOffset, Intensity = Math.Min(intensity, 1), Last = lastIndex };
        if (lastIndex >= 0)
        {
            ref var before = ref At(lastIndex);
            var across = Vector3.Cross(section.Center - before.Center, normal);
            section.Side = across.LengthSquared() < 1e-10f ? default : Vector3.Normalize(across) * (width / 2);
            if (before.Last < 0)
                before.Side = section.Side;
        }
        bounds = bounds.With(section.Center);
        return numMarks++;
    }

    protected override void Write(QuadWriter quads)
    {
        for (var i = Math.Max(0, numMarks - maxMarks + 1); i < numMarks; i++)
        {
            ref readonly var to = ref At(i);
            if (to.Last < 0 || to.Last <= numMarks - maxMarks)
                continue;
            ref readonly var from = ref At(to.Last);
            quads.Add(from.Center - from.Side, from.Center + from.Side, to.Center + to.Side, to.Center - to.Side, Shade(from), Shade(to), 0,
                new System.Numerics.Vector4(0, 0, 1, 1));
        }
    }

    Color32 Shade(in Section section) => color with { A = (byte)(color.A * section.Intensity) };

    ref Section At(int index) => ref sections[index % maxMarks];

    struct Section
    {
        public Vector3 Center, Side;
        public float Intensity;
        public int Last;
    }
}
