using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.World.Vehicles;

/// <summary>Health and state of a vehicle, as reported by the server, and the sounds of its engine starting and stopping.</summary>
public sealed class VehicleStatusComp : VehicleComp
{
    /// <summary>Seconds between two checks for deep water.</summary>
    const float WaterCheckInterval = 0.5f;

    /// <summary>Depth of water in metres in which a car is destroyed.</summary>
    const float DeepWater = 0.8f;

    const float FullTank = 10;

    /// <summary>
    /// Distance in metres within which the player's own car is assumed to be part of a collision, whose sound has been played already.
    /// </summary>
    const float Near = 10;

    /// <summary>Seconds after a vehicle has appeared during which no start of the engine is played, since it was running before.</summary>
    const float Arrival = 1;

    AudioVehicle? sounds;
    double startsAudiblyFrom;
    float waterCheckTimer;
    int partStrength;
    bool hasLived, hasDied, wasInWater, hasDrowned, isRunning, hasDriver;

    public bool IsDead { get; private set; }

    /// <summary>True if the vehicle was destroyed under water, where nothing burns.</summary>
    public bool HasSunk { get; private set; }

    /// <summary>True if the vehicle was already destroyed when it appeared here. No explosion is shown then.</summary>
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
            // Losses up to the damage of fire don't count as a collision.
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

    /// <summary>Updates the breakable parts if the condition of any of them has changed.</summary>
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

    /// <summary>Plays the collision of another player's vehicle, whose obstacle isn't known here.</summary>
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

    /// <summary>Called once, when the vehicle is destroyed.</summary>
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

    /// <summary>Destroys the vehicle after two checks in deep water, so that a single wave does no harm.</summary>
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
