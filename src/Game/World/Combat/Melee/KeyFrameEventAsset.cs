using Engine.Animation;

namespace Veyra.World.Combat;

/// <summary>The moment of a blow that can hit. The first character in reach is hit once. Only the attacker's client tests this.</summary>
public abstract class KeyFrameEventAsset : TimelineClipAsset
{
    /// <summary>Maximum distance in metres at which the blow hits.</summary>
    public float reach = 1.1f;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Fist(this);

    /// <summary>Shows the hit at once and reports it to the server.</summary>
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
