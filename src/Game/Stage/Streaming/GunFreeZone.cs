using Engine.Physics;
using Veyra.Protocol;

namespace Veyra.Stage.Streaming;

/// <summary>An area in which players can't hold weapons. Several areas may overlap.</summary>
public class GunFreeZone : Component, ITriggerReceiver
{
    /// <summary>Names of the layers of the local player's body.</summary>
    public string[] layerMask = ["Player"];

    /// <summary>Number of zones in which the local player is.</summary>
    public static int Count { get; private set; }

    public static bool IsInGunFreeZone => Count > 0;

    /// <summary>Removes the local player from all zones.</summary>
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
