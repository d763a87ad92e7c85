using Veyra.Config;

namespace Veyra.Stage.Entities;

/// <summary>Gives a player a voice, and plays a cry when he loses health, whatever the cause.</summary>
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
        var data = this.owner.Data;
        if (data == DataManager.Player && AudioManager.PlayerVoice is { } own)
            AudioManager.SetSwitch("Voice", own, this.owner.Object);
        else
            AudioManager.SetVoice(data?.Gender != 2, Speech.PitchOf(data?.Name ?? ""), this.owner.Object);
    }

    protected override void OnClear() => health = null;
}
