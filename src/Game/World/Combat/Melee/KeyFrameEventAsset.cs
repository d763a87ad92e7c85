using Engine.Animation;

namespace Veyra.World.Combat;

/// The moment in which a fist flies. Whoever is before it within reach is met once. Only the attacker's own game looks.
public abstract class KeyFrameEventAsset : TimelineClipAsset
{
    /// Metres from body to body.
    public float reach = 1.1f;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Fist(this);

    /// What the server is told, and what is seen at once.
    protected abstract void Meet(PlayerController attacker, NetEntity target);

    sealed class Fist(KeyFrameEventAsset asset) : TimelineBehaviour
    {
        bool hasMet;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if (hasMet || (bound as SceneObject)?.Get<PlayerController>() is not { } attacker)
                return;
            var target = attacker.MeleeComp.FindTarget(asset.reach);
            if (target != null)
                asset.Meet(attacker, target);
            hasMet = target != null || attacker.MeleeComp.StrikeStreets(asset.reach);
            if (hasMet)
                attacker.MeleeComp.OnMet(target);
        }

        public override void OnClipEnd() => hasMet = false;
    }
}
