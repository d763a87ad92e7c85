using Engine.Animation;

namespace Veyra.World.Combat;

/// <summary>Plays the sound of a swing at the attacker's position, for all players nearby.</summary>
public sealed class SwingSoundAsset : TimelineClipAsset
{
    /// <summary>Row of the table AudioWeaponMelee; 0 for bare fists.</summary>
    public int weaponId;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Swing(weaponId);

    sealed class Swing(int weaponId) : TimelineBehaviour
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
        }

        public override void OnClipEnd() => isHeard = false;
    }
}
