using Veyra.Config;

namespace Veyra.Stage.Entities;

/// Lets one hear it when a player loses health, whatever took it.
public sealed class VoiceComp : Comp, IUpdate
{
    /// From so much health on, of 100, it hurts badly.
    const double Hard = 25;

    BasePlayerController owner = null!;
    double? health;

    public void OnUpdate(float dt)
    {
        var now = owner.Data?.GASData?.Attributes.GetValueOrDefault(ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT)
            ?.CurrentValue;
        if (now <= health - Hard)
            AudioManager.PlayHeavyHitSound(AudioManager.People, owner.Object);
        else if (now <= health - 1)
            AudioManager.PlayMediumHitSound(AudioManager.People, owner.Object);
        health = now;
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (BasePlayerController)owner;
        AudioManager.SetSwitch("Voice", this.owner.Data?.Gender == 2 ? "Woman" : "Man", this.owner.Object);
    }

    protected override void OnClear() => health = null;
}
