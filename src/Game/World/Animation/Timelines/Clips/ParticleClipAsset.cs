using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Shows an effect at a fixed position in the world while the clip plays.</summary>
public sealed class ParticleClipAsset : TimelineClipAsset
{
    /// <summary>Asset path of the effect.</summary>
    public string particleName = "";

    public Vector3 localPosition, localEulerAngles;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new ParticleClip(this);

    sealed class ParticleClip(ParticleClipAsset asset) : TimelineBehaviour
    {
        Effect particle;

        /// <summary>Incremented at each start and end, so that an effect that loads too late is released.</summary>
        int turn;

        public override void OnClipStart() => Show(++turn).Forget();

        public override void OnClipEnd()
        {
            turn++;
            EffectManager.Free(particle);
            particle = default;
        }

        async Task Show(int asked)
        {
            var effect = await EffectManager.GetAsync(asset.particleName, null, asset.localPosition,
                rotation: Angles.ToRotation(asset.localEulerAngles));
            if (asked != turn)
            {
                EffectManager.Free(effect);
                return;
            }
            particle = effect;
            effect.Control?.Play();
        }
    }
}
