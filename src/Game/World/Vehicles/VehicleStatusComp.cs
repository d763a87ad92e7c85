using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.World.Vehicles;

/// Health and state, as the server says, and the sounds of an engine that starts and stops.
public sealed class VehicleStatusComp : VehicleComp
{
    /// Seconds between two looks whether it has sunk.
    const float WaterCheckInterval = 0.5f;

    /// Metres of water over its wheels in which a car drowns.
    const float DeepWater = 0.8f;

    const float FullTank = 10;

    /// Metres within which the player's own car was in it, and has been heard.
    const float Near = 10;

    /// The second within which a vehicle that has come into sight shows who drives it. Its engine runs already.
    const float Arrival = 1;

    AudioVehicle? sounds;
    double startsAudiblyFrom;
    float waterCheckTimer;
    int partStrength;
    bool hasLived, hasDied, wasInWater, hasDrowned, isRunning, hasDriver;

    public bool IsDead { get; private set; }

    /// Dead, and under water: nothing burns there, and nobody stays inside.
    public bool HasSunk { get; private set; }

    /// It was a wreck before it came into sight: it lies there burnt, and nothing bursts any more.
    public bool WasFoundDead => IsDead && !hasLived;

    public bool IsLocked { get; private set; }

    public bool CanDrive { get; private set; } = true;

    public int DamageStageCfgId { get; private set; }

    public int VehicleMaxHP { get; private set; }

    public int VehicleCurrentHP { get; private set; }

    public float MaxFuel { get; private set; } = FullTank;

    public float CurrentFuel { get; private set; } = FullTank;

    public bool IsHPFulled() => VehicleMaxHP == VehicleCurrentHP;

    public void OnUpdate(VehicleData dataSource)
    {
        if (OwnerVehicle.Driver is { EntityType: EntityType.Player })
            CheckWaterDamage();
        TakeState(dataSource);
        hasLived |= !IsDead;
        if (!IsDead)
            SoundEngine();
        else if (!hasDied)
            Die();
    }

    public void OnEnterCar() { }

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        sounds = ConfigLoader.AudioVehicleMap.GetValueOrDefault(OwnerVehicle.vehicleConfigId);
        startsAudiblyFrom = Time.Now + Arrival;
    }

    protected override void OnClear()
    {
        IsDead = HasSunk = IsLocked = hasLived = hasDied = wasInWater = hasDrowned = isRunning = hasDriver = false;
        CanDrive = true;
        DamageStageCfgId = VehicleMaxHP = VehicleCurrentHP = partStrength = 0;
        waterCheckTimer = 0;
        base.OnClear();
    }

    void TakeState(VehicleData data)
    {
        if (data.VehicleStatus is not { } status)
            return;
        IsLocked = status.IsLock;
        IsDead = data.BaseStatus is { IsDead: true };
        if (data.GASData?.Attributes is { } attributes)
        {
            var before = VehicleCurrentHP;
            VehicleMaxHP = Read(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, VehicleMaxHP);
            VehicleCurrentHP = Read(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, VehicleCurrentHP);

            if (before > 0 && before < VehicleCurrentHP && IsHPFulled())
                OwnerVehicle.VehicleCollisionHandlerComp.Mend();
            // Fire takes less at once than a crash.
            if (VehicleCurrentHP > 0 && before - VehicleCurrentHP > CrashRules.FireDamage)
                SoundCrash((before - VehicleCurrentHP) / CrashRules.DamagePerSpeed);

            int Read(int key, int otherwise) => attributes.TryGetValue(key, out var attribute) ? (int)attribute.CurrentValue : otherwise;
        }
        if (data.DestructibleInfo is { } destructible)
        {
            CanDrive = destructible.CanUse;
            if (DamageStageCfgId != destructible.DamageStageId)
            {
                DamageStageCfgId = destructible.DamageStageId;
                EventManager.SendEvent(VehicleEvents.EVehicleDamageStageChange, OwnerVehicle.NetId);
            }
        }
        TakeParts(data, status);
        OwnerVehicle.VehicleHonkingComp.SetHornState(data);
    }

    /// Only when one of them has become weaker or was repaired.
    void TakeParts(VehicleData data, VehicleStatusData status)
    {
        var strength = 0;
        if (status.DetachablePartsList is { } parts)
            foreach (var part in parts)
                strength += part.NowHp * part.CfgId;
        if (strength == partStrength)
            return;
        partStrength = strength;
        OwnerVehicle.VehicleAppearanceComp.SetPartStrengthByNetData(data, isInit: false);
    }

    /// Somebody else's: only his own game feels what he drives into.
    void SoundCrash(float speed)
    {
        var place = OwnerVehicle.Transform.Position;
        if (OwnerVehicle.Driver is not { EntityType: EntityType.Ped }
            || PlayerManager.Controller.Alive() is { IsDrivingCarAsDriver: true } player
            && Vector3.Distance(player.Transform.Position, place) < Near)
            return;
        var way = OwnerVehicle.Transform.Forward;
        AudioManager.PlayCollisionSoundWithRtpc(sounds?.hitVehicleSound, sounds?.rTPC_HitLevel, place, way, way * speed);
    }

    /// Its last sound is that of an engine that stops.
    void Die()
    {
        hasDied = true;
        HasSunk = WaterDetectionComp.DepthAt(OwnerVehicle.Transform.Position) > DeepWater;
        StopEngine();
        EventManager.SendEvent(VehicleEvents.StopRadio);
        OwnerVehicle.OnVehicleDestroyed();
    }

    void SoundEngine()
    {
        var seats = OwnerVehicle.seats;
        var isDriven = seats is [{ User: not null }, ..];
        if (isDriven && !hasDriver && Time.Now > startsAudiblyFrom)
            Play(sounds?.startEngineSound);
        hasDriver = isDriven;
        if (!Array.Exists(seats, static seat => seat.User != null))
            StopEngine();
        else if (!isRunning)
        {
            isRunning = true;
            Play(sounds?.engineIdleSound);
        }
    }

    void StopEngine()
    {
        if (isRunning)
            Play(sounds?.stopEngineSound);
        isRunning = hasDriver = false;
    }

    void Play(string? sound)
    {
        if (!string.IsNullOrEmpty(sound))
            AudioManager.Play3DAudioAt(sound, OwnerVehicle.Object);
    }

    /// A wave over the bonnet is nothing yet.
    void CheckWaterDamage()
    {
        if (hasDrowned || (waterCheckTimer += Time.Delta) < WaterCheckInterval)
            return;
        waterCheckTimer = 0;
        var isInWater = !OwnerVehicle.Kind.Floats && WaterDetectionComp.DepthAt(OwnerVehicle.Transform.Position) > DeepWater;
        if (isInWater && wasInWater)
            Drown();
        wasInWater = isInWater;
    }

    void Drown()
    {
        hasDrowned = true;
        VehicleCurrentHP = 0;
        MLog.Info?.Log(LogModule.Vehicle
            + $"VehicleStatusComp ApplyWaterDamage: 载具 {OwnerVehicle.Object.Name} 位置 {OwnerVehicle.Transform.Position}"
            + $" (ID: {OwnerVehicle.NetId}) 进入水中，血量设置为0");
        NetCmd.KillSelfVehicle(new KillSelfVehicleReq());
    }
}
