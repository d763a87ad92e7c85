using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// An effect for as long as the clip plays, at a place in the world.
public sealed class ParticleClipAsset : TimelineClipAsset
{
    /// The effect's address.
    public string particleName = "";

    public Vector3 localPosition, localEulerAngles;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new ParticleClip(this);

    sealed class ParticleClip(ParticleClipAsset asset) : TimelineBehaviour
    {
        Effect particle;

        /// Grows with each start and end: an effect that comes for an earlier one is let go.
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
