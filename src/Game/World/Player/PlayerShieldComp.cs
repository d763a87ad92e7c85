using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.World.Player;

/// <summary>Lets splinters fly in front of the camera when the local player's armour breaks.</summary>
public sealed class PlayerShieldComp : Comp
{
    const string Effect = "Effect/Perfab/Weapon/Prefab/ShieldFragmentation.prefab";

    /// <summary>Distance in metres between the camera and the splinters.</summary>
    const float Ahead = 1.1f;

    PlayerData? data;
    double armor;

    protected override void OnAdd(ICompOwner owner)
    {
        data = ((PlayerController)owner).Data;
        data?.Listen<int>(DataSignalType.GASAttributeUpdate, OnValueListUpdate);
        armor = Now;
    }

    protected override void OnClear()
    {
        if (data is { IsDisposed: false })
            data.UnListen<int>(DataSignalType.GASAttributeUpdate, OnValueListUpdate);
        data = null;
    }

    double Now => data?.GASData?.Attributes.GetValueOrDefault(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT)?.CurrentValue ?? 0;

    /// <summary>Plays the effect if the armour has just fallen to 0. All attributes are sent with each change of one of them.</summary>
    void OnValueListUpdate(int attributeId)
    {
        if (attributeId != Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT)
            return;
        var before = armor;
        armor = Now;
        if (before <= 0 || armor > 0 || CameraManager.CameraKit?.CameraTrans is not { } view)
            return;
        EffectManager.PlayWithAutoFree(Effect, view, Vector3.UnitZ * Ahead).Forget();
        AudioManager.Play3DAudioAtPos("vehicle_glass_break", view.Position);
    }
}
