using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Draws a particle system into the interface, centred on a target element with the same parent.</summary>
public class MParticleImage : Element
{
    const int MaxParticles = 100;

    public bool Active { get; set { field = value; Show(); } }

    public Element? Target { get; set { field = value; Show(); } }

    public Texture? Texture { get; set { field = value; Show(); } }

    public Particles? ParticleSystem
    {
        get;
        set
        {
            field = value;
            if (value != null && value.Rate * value.Life.Y > MaxParticles)
                Log.Error($"ui --- the max particles number is bigger than 100, asset name: {value.Object.Name}");
            Show();
        }
    }

    /// <summary>Updates the image. Must be called in each frame in which the particles move.</summary>
    public void Repaint()
    {
        if (!Active)
            return;
        MoveToTargetCenter();
        MarkPaint();
    }

    public void MoveToTargetCenter()
    {
        if (Target == null || float.IsNaN(Target.Resolved.Width))
            return;
        Style.Position = Position.Absolute;
        Style.Width = Style.Height = 0;
        Style.Left = Target.Box.Center.X;
        Style.Top = Target.Box.Center.Y;
    }

    public void Dispose()
    {
        Target = null;
        Texture = null;
        ParticleSystem = null;
    }

    void Show() => Style.BackgroundImage =
        Active && Target != null && Texture != null && ParticleSystem != null ? new ParticlePicture(ParticleSystem, Texture) : null;
}
