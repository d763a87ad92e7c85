using Engine.Animation;

namespace Veyra.World.Combat;

/// <summary>
/// Part of a blow's timeline in which pressing the attack key again continues with the next blow. The name of that blow is sent to the
/// other clients.
/// </summary>
public sealed class MeleeComboInputAsset : TimelineClipAsset
{
    public string targetName = "";

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Window(player, targetName);

    sealed class Window(TimelinePlayer player, string targetName) : TimelineBehaviour
    {
        PlayerController? attacker;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if (attacker != null || (bound as SceneObject)?.Get<PlayerController>() is not { } found)
                return;
            attacker = found;
            attacker.EventComp.Subscribe(EntityEventId.OnSkillInput, OnMeleeInput);
            attacker.AnimationEvents?.OnEnableMeleeInput();
        }

        public override void OnClipEnd()
        {
            if (attacker.Alive() is { } known)
            {
                known.EventComp.Unsubscribe(EntityEventId.OnSkillInput, OnMeleeInput);
                known.AnimationEvents?.OnDisableMeleeInput();
            }
            attacker = null;
        }

        void OnMeleeInput()
        {
            if (JumpTargetAsset.Jump(player, targetName))
                attacker!.MeleeComp.GoOn(targetName);
        }
    }
}
