using Veyra.Config;

namespace Veyra.Stage.Entities;

/// <summary>Plays a cry when a player loses health, whatever the cause.</summary>
public sealed class VoiceComp : Comp, IUpdate
{
    /// <summary>Loss of health, out of 100, from which the cry is a strong one.</summary>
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
