using Engine.Animation;

namespace Veyra.World.Combat;

/// <summary>Plays the sound of a swing and the attacker's groan at his position, for all players nearby.</summary>
public sealed class SwingSoundAsset : TimelineClipAsset
{
    /// <summary>Row of the table AudioWeaponMelee; 0 for bare fists.</summary>
    public int weaponId;

    /// <summary>Whether the attacker uses all his strength.</summary>
    public bool isHeavy;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Swing(weaponId, isHeavy);

    sealed class Swing(int weaponId, bool isHeavy) : TimelineBehaviour
    {
        bool isHeard;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if (isHeard || bound is not SceneObject body)
                return;
            isHeard = true;
            if (weaponId > 0)
                AudioManager.PlaySwingSound(weaponId, body);
            else
                AudioManager.Play3DAudioAt("kick_swing", body);
            if (isHeavy)
                AudioManager.PlayHeavyAttackSound(AudioManager.People, body);
            else
                AudioManager.PlayMediumAttackSound(AudioManager.People, body);
        }

        public override void OnClipEnd() => isHeard = false;
    }
}
