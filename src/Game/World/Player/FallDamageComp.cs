namespace Veyra.World.Player;

/// <summary>Calculates the damage of falls. Falls into water and teleports do no damage.</summary>
public sealed class FallDamageComp : Comp
{
    /// <summary>Height in metres up to which a fall does no damage.</summary>
    const float HighLandHeight = 8;

    PlayerController owner = null!;

    /// <summary>Returns the damage for a fall from this height in metres. The player has 100 health points.</summary>
    public static int DamageOf(float height) =>
        height <= HighLandHeight ? 0 : (int)((height - HighLandHeight) * (height - HighLandHeight) * 10);

    internal void Land(float height)
    {
        var damage = DamageOf(height);
        if (damage == 0)
            return;
        owner.WaterDetectionComp.Check();
        if (owner.WaterDetectionComp.IsInWater)
            return;
        AudioManager.PlayFallHurtSound(AudioManager.People, owner.Object);
        PlayerManager.CollectLocalFallDamageData(new FallDamageInfo(owner.NetId, damage, owner.Motor.TransientPosition, 0, height));
    }

    protected override void OnAdd(ICompOwner owner) => this.owner = (PlayerController)owner;

    protected override void OnClear() { }
}
