/*
 * Merges two sources into one horn sound: the local player's key, through OnHonk, and the seat
 * list in the vehicle's data, through SetHornState. Each source sets its own flag, and Sound plays
 * the start or stop sound when the combination of both changes. While the key is held, OnUpdate
 * repeats the report to the server. OnAdd must run first, because it sets the vehicle and looks up
 * its sounds.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Vehicles;

/// <summary>
/// The horn. The local player's horn sounds at once and is reported to the server, which also reports the horns of others.
/// </summary>
public sealed class VehicleHonkingComp : VehicleComp
{
    /// <summary>Seconds between two reports while the player holds the key.</summary>
    const float HonkDuration = 1;

    const string UsualHorn = "Car_Horn", UsualHornStop = "Car_Horn_Stop";

    string honkAudioName = UsualHorn, honkAudioStopName = UsualHornStop;
    float honkTimer;
    bool localPlayerIsHonking, othersAreHonking;

    public bool VehicleIsHonking { get; private set; }

    public void OnUpdate()
    {
        // The timer only advances while the local horn is on, because the first condition ends the
        // evaluation early.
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
        Sound();
        NetCmd.StartCarHorn(new StartCarHornReq { SeatIndex = Seat,
            SeatEntity = DataManager.PlayerEntityId, VehicleEntity = OwnerVehicle.NetId });
    }

    public void StopHonk()
    {
        // Whether the player still sits in the vehicle isn't checked, so releasing the key after
        // getting out still ends the horn.
        if (!localPlayerIsHonking)
            return;
        localPlayerIsHonking = false;
        Sound();
        NetCmd.StopCarHorn(new StopCarHornReq { SeatIndex = Seat, SeatEntity = DataManager.PlayerEntityId,
            VehicleEntity = OwnerVehicle.NetId });
    }

    public void SetHornState(VehicleData data)
    {
        othersAreHonking = false;
        // The player's own seat is skipped while they sit here, since the key decides for it. In
        // seat 0, a list with only 0 gives false, and one with 0 and 2 gives true.
        if (data.VehicleStatus?.ActiveCarHornList is { Count: > 0 } seats)
            foreach (var seat in seats)
                othersAreHonking |= seat != Seat || !OwnerVehicle.IsPlayerInVehicle();
        Sound();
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
        localPlayerIsHonking = othersAreHonking = VehicleIsHonking = false;
        honkTimer = 0;
        base.OnClear();
    }

    static int Seat => (int)(PlayerManager.Controller.Alive()?.InteractCompNew.DrivingComp.SittingPosition ?? 0);

    void Sound()
    {
        var isHonking = localPlayerIsHonking || othersAreHonking;
        // Repeated reports end here and don't restart the sound. Releasing the key while another
        // seat still honks plays no stop sound either.
        if (isHonking == VehicleIsHonking)
            return;
        VehicleIsHonking = isHonking;
        AudioManager.Play3DAudioAt(isHonking ? honkAudioName : honkAudioStopName, OwnerVehicle.Object);
    }

    void OnHonk(bool isPressed)
    {
        if (isPressed)
            StartHonk();
        else
            StopHonk();
    }
}
