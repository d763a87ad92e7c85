using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Vehicles;

/// Asks the server for the horn of the player's own vehicle, and sounds for as long as the server says.
public sealed class VehicleHonkingComp : VehicleComp
{
    /// Seconds after which the server wants to hear again that he still presses it.
    const float HonkDuration = 1;

    const string UsualHorn = "Car_InstantHorn_M_4_Loop", UsualHornStop = "Car_InstantHorn_M_4_Loop_Stop";

    string honkAudioName = UsualHorn, honkAudioStopName = UsualHornStop;
    float honkTimer;
    bool localPlayerIsHonking;

    public bool VehicleIsHonking { get; private set; }

    public void OnUpdate()
    {
        if (!localPlayerIsHonking || (honkTimer += Time.Delta) < HonkDuration)
            return;
        honkTimer = 0;
        StartHonk();
    }

    public void StartHonk()
    {
        if (!OwnerVehicle.IsPlayerInVehicle())
            return;
        localPlayerIsHonking = true;
        NetCmd.StartCarHorn(new StartCarHornReq { SeatIndex = Seat,
            SeatEntity = DataManager.PlayerEntityId, VehicleEntity = OwnerVehicle.NetId });
    }

    public void StopHonk()
    {
        if (!localPlayerIsHonking)
            return;
        localPlayerIsHonking = false;
        NetCmd.StopCarHorn(new StopCarHornReq { SeatIndex = Seat, SeatEntity = DataManager.PlayerEntityId,
            VehicleEntity = OwnerVehicle.NetId });
    }

    public void SetHornState(VehicleData data)
    {
        var isHonking = data.VehicleStatus?.ActiveCarHornList is { Count: > 0 };
        if (isHonking == VehicleIsHonking)
            return;
        VehicleIsHonking = isHonking;
        AudioManager.Play3DAudioAt(isHonking ? honkAudioName : honkAudioStopName, OwnerVehicle.Object);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        if (ConfigLoader.AudioVehicleMap.TryGetValue(OwnerVehicle.vehicleConfigId, out var row))
            (honkAudioName, honkAudioStopName) = (row.hornSound, row.hornSoundStop);
        else
            MLog.Error?.Log(LogModule.Vehicle + "VehicleHonkingComp OnAdd 未找到车辆喇叭声音，将使用默认声音; vehicleConfigId: "
                + OwnerVehicle.vehicleConfigId);
        EventManager.Subscribe(VehicleKeyEvents.HonkVehicleHorn, OnHonk);
    }

    protected override void OnClear()
    {
        EventManager.Unsubscribe(VehicleKeyEvents.HonkVehicleHorn, OnHonk);
        (honkAudioName, honkAudioStopName) = (UsualHorn, UsualHornStop);
        localPlayerIsHonking = VehicleIsHonking = false;
        honkTimer = 0;
        base.OnClear();
    }

    static int Seat => (int)(PlayerManager.Controller.Alive()?.InteractCompNew.DrivingComp.SittingPosition ?? 0);

    void OnHonk(bool isPressed)
    {
        if (isPressed)
            StartHonk();
        else
            StopHonk();
    }
}
