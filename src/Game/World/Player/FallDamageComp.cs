namespace Veyra.World.Player;

/// A deep fall hurts. Water catches him, and who is put somewhere or carried doesn't fall.
public sealed class FallDamageComp : Comp
{
    /// Metres that hurt nobody.
    const float HighLandHeight = 8;

    PlayerController owner = null!;

    /// Of the 100 that he has.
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
