using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>A thin white ribbon that shows the airflow behind a corner of a fast vehicle.</summary>
public sealed class AirFlowTrail : QuadSource
{
    const int Sections = 12;

    /// <summary>Seconds for which each section is visible.</summary>
    const float Life = 0.13f;

    /// <summary>Width in metres.</summary>
    const float Width = 0.022f;

    readonly (Vector3 Place, double Time)[] sections = new (Vector3, double)[Sections];
    int count;

    /// <summary>Opacity of the newest section, from 0 to 1; 0 hides the ribbon.</summary>
    public float alpha { get; private set; }

    public override Bounds WorldBounds
    {
        get
        {
            var bounds = Bounds.Empty;
            for (var i = 0; i < count && alpha > 0; i++)
                bounds = bounds.With(sections[i].Place);
            return bounds;
        }
    }

    /// <summary>Updates the ribbon. Called once per frame.</summary>
    public void Stream(float strength)
    {
        alpha = strength;
        if (strength <= 0)
        {
            count = 0;
            return;
        }
        if (count == 0 || Time.Now - sections[0].Time >= Life / Sections)
        {
            count = Math.Min(count + 1, Sections);
            Array.Copy(sections, 0, sections, 1, count - 1);
        }
        sections[0] = (Transform.Position, Time.Now);
    }

    protected override void Write(QuadWriter quads)
    {
        if (Camera.Main is not { } camera)
            return;
        for (var i = 1; i < count; i++)
        {
            var (newer, older) = (sections[i - 1].Place, sections[i].Place);
            var side = Vector3.Cross(newer - older, camera.Transform.Position - older);
            if (side.LengthSquared() < 1e-8f)
                continue;
            side = Vector3.Normalize(side) * (Width / 2);
            quads.Add(newer - side, newer + side, older + side, older - side, Shade(i - 1),
                Shade(i), 0, new System.Numerics.Vector4(0, 0, 1, 1));
        }
    }

    Color32 Shade(int section)
    {
        var left = Math.Max(1 - (float)(Time.Now - sections[section].Time) / Life, 0);
        return new Color32(255, 255, 255, (byte)(alpha * 255 * left * left));
    }
}
