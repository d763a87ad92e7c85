/*
 * Turns event names from animation clips into AudioManager calls through one static table. Each
 * handler gets AudioManager.People and the object that holds this component; a name without an
 * entry is ignored without a log.
 */
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Plays the sounds that animation clips trigger by name, such as kicks and landings.</summary>
public sealed class AnimationEventSound : Component, IAnimationEventReceiver
{
    /// <summary>
    /// The nameof keys follow a rename of the AudioManager method, so clips that still send the old
    /// name would fall silent. The string keys stay as written.
    /// </summary>
    static readonly Dictionary<string, Action<int, SceneObject>> events = new()
    {
        [nameof(AudioManager.PlayKickSound)] = AudioManager.PlayKickSound,
        [nameof(AudioManager.PlayClimbSound)] = AudioManager.PlayClimbSound,
        [nameof(AudioManager.PlayRollSound)] = AudioManager.PlayRollSound,
        [nameof(AudioManager.PlayLandSound)] = AudioManager.PlayLandSound,
        [nameof(AudioManager.PlayJumpSound)] = AudioManager.PlayJumpSound,
        [nameof(AudioManager.PlaySwimIdleSound)] = AudioManager.PlaySwimIdleSound,
        [nameof(AudioManager.PlayMediumAttackSound)] = AudioManager.PlayMediumAttackSound,
        [nameof(AudioManager.PlayHeavyAttackSound)] = AudioManager.PlayHeavyAttackSound,
        ["KickSoundEvent"] = static (_, body) => AudioManager.Play3DAudioAt("kick_swing", body),
        ["SwimWalkSoundEvent"] = AudioManager.PlaySwimWalkSound,
        ["SwimRunSoundEvent"] = AudioManager.PlaySwimRunSound,
    };

    public void OnAnimationEvent(string name) => events.GetValueOrDefault(name)?.Invoke(AudioManager.People, Object);
}
