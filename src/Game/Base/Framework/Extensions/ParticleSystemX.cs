using Engine.Drawing;

namespace Veyra.Base.Framework;

public static class ParticleSystemX
{
    /// <summary>
    /// Returns the seconds until the last particle ends; 0 if none is emitted. Returns -1 for endless effects, unless they may be measured
    /// like one round.
    /// </summary>
    public static float GetParticleDuration(this Particles effect, bool allowLoop) =>
        !effect.IsEmitting ? 0
        : effect.Length == 0 && effect.Rate > 0 && !allowLoop ? -1
        : effect.Delay + effect.Life.Y + (effect.Rate > 0 ? effect.Length : 0);
}
