using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// Dark strips on one kind of ground. A ring of sections: the newest ones take the place of the oldest.
public sealed class SkidMarks : QuadSource
{
    public int maxMarks = 1024;

    /// Metres above the ground.
    public float groundOffset = 0.02f;

    /// Square metres: the next section begins only so far from the last one.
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

    /// The number of the section that ends the strip now, for the next call; -1 when the strip is broken off.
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
