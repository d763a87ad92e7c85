using Engine.Animation;
using Veyra.Config;

namespace Veyra.World.Animation;

/// Lets a body be heard: clips name what it does, and at which moment.
public class AnimationEventSound : Component, IAnimationEventReceiver
{
    static readonly Dictionary<string, Action<AnimationEventSound>> events = new()
    {
        [nameof(PlayKickSound)] = static body => body.PlayKickSound(),
        [nameof(PlayClimbSound)] = static body => body.PlayClimbSound(),
        [nameof(PlayRollSound)] = static body => body.PlayRollSound(),
        [nameof(PlayLandSound)] = static body => body.PlayLandSound(),
        [nameof(PlayJumpSound)] = static body => body.PlayJumpSound(),
        [nameof(PlaySwimIdleSound)] = static body => body.PlaySwimIdleSound(),
        [nameof(PlayMediumAttackSound)] = static body => body.PlayMediumAttackSound(),
        [nameof(PlayHeavyAttackSound)] = static body => body.PlayHeavyAttackSound(),
        [nameof(KickSoundEvent)] = static body => body.KickSoundEvent(),
        [nameof(SwimWalkSoundEvent)] = static body => body.SwimWalkSoundEvent(),
        [nameof(SwimRunSoundEvent)] = static body => body.SwimRunSoundEvent(),
    };

    /// The first row is that of people.
    static AudioAnimation? Sounds => ConfigLoader.AudioAnimationMap.GetValueOrDefault(1);

    public void PlayAnimationSound(string? audioName)
    {
        // What has no sound in the table is silent.
        if (!string.IsNullOrEmpty(audioName))
            AudioManager.Play3DAudioAt(audioName, Object);
    }

    public void PlayKickSound() => PlayAnimationSound(Sounds?.kickSound);

    public void PlayClimbSound() => PlayAnimationSound(Sounds?.climbSound);

    public void PlayRollSound() => PlayAnimationSound(Sounds?.rollSound);

    public void PlayLandSound() => PlayAnimationSound(Sounds?.landSound);

    public void PlayJumpSound() => PlayAnimationSound(Sounds?.jumpSound);

    public void PlaySwimIdleSound() => PlayAnimationSound(Sounds?.swimIdleSound);

    public void PlayMediumAttackSound() => PlayAnimationSound(Sounds?.atkVO_M);

    public void PlayHeavyAttackSound() => PlayAnimationSound(Sounds?.atkVO_L);

    public void KickSoundEvent() => PlayAnimationSound("kick_swing");

    public void SwimWalkSoundEvent() => PlayAnimationSound(Sounds?.swimWalkSound);

    public void SwimRunSoundEvent() => PlayAnimationSound(Sounds?.swimRunSound);

    public void OnAnimationEvent(string name) => events.GetValueOrDefault(name)?.Invoke(this);
}
