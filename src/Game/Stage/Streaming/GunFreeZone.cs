using Engine.Physics;
using Veyra.Protocol;

namespace Veyra.Stage.Streaming;

/// A trigger in which nobody takes a weapon in his hands. Zones may overlap.
public class GunFreeZone : Component, ITriggerReceiver
{
    /// Names of the layers on which the player's own body lies.
    public string[] layerMask = ["Player"];

    /// The zones in which he stands.
    public static int Count { get; private set; }

    public static bool IsInGunFreeZone => Count > 0;

    /// He is gone.
    public static void ExitGunFreeZone()
    {
        Count = 0;
        EventManager.SendEvent(PlaceEvents.ExitGunFreeZone);
    }

    protected virtual bool CheckAccessable() => true;

    protected override void OnDestroy() => Count = 0;

    void ITriggerReceiver.OnTriggerEnter(Collider other)
    {
        if (!Concerns(other))
            return;
        Count++;
        EventManager.SendEvent(PlaceEvents.EnterGunFreeZone);
        NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = WeaponWheel.Number, SlotCfgId = WeaponWheel.BareHands });
    }

    void ITriggerReceiver.OnTriggerExit(Collider other)
    {
        if (Concerns(other) && Count > 0 && --Count == 0)
            EventManager.SendEvent(PlaceEvents.ExitGunFreeZone);
    }

    bool Concerns(Collider other) => CheckAccessable() && (Layers.Mask(layerMask) & 1 << other.Object.Layer) != 0;
}
