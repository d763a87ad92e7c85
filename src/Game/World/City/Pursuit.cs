using CitySim.Damage;
using CitySim.Police;
using Veyra.Protocol;

namespace Veyra.World.City;

/// <summary>Connects the simulated police with the player: damage, arrest, wanted level, and the reasons for a chase.</summary>
sealed class Pursuit
{
    const int Damage = 6;

    /// <summary>Seconds between two reported hits. The server rejects more frequent ones.</summary>
    const double BetweenHits = 0.5;

    double hitsAgainAt;
    bool isOver;
    int victims, level;
    long told;
    Vehicle? driven;

    /// <summary>The reason for the current chase. Crimes without a message of their own, such as a shot, don't set it.</summary>
    PoliceNews reason;

    internal void Begin()
    {
        MetrovaEvent.Subscribe(CityEvents.NpcShoots, OnShot);
        MetrovaEvent.Subscribe(CityEvents.NpcReloads, static place => AudioManager.Play3DAudioAtPos("Weapon_Reload", place));
        MetrovaEvent.Subscribe(CityEvents.PlayerShot, OnHit);
        MetrovaEvent.Subscribe(CityEvents.PlayerShot, BulletHits.OnPlayer);
        MetrovaEvent.Subscribe(CityEvents.BulletLands, BulletHits.OnLand);
        MetrovaEvent.Subscribe(CityEvents.OfficerShouts, OnShout);
        MetrovaEvent.Subscribe(CityEvents.PlayerCaught, PlayerManager.PlayerArrestFsm.Start);
        MetrovaEvent.Subscribe(CityEvents.PedestrianDied, CountVictims);
    }

    /// <summary>Updates the chase. It ends when the player is dead or arrested.</summary>
    internal void Update()
    {
        if (!Define.isPlaying || DefaultWorldUtils.DefaultWorld == null)
        {
            Forget();
            return;
        }
        // The player has left the city during an arrest, which the server remembers.
        if (DataManager.Player is { BaseStatus.IsArrested: true } && PlayerManager.IsPlayerSpawned && !InputManager.IsOff)
            PlayerManager.PlayerArrestFsm.Start();
        var wasOver = isOver;
        isOver = DataManager.Player?.BaseStatus is { IsDead: true } || PlayerManager.PlayerArrestFsm.IsArrested;
        if (isOver && !wasOver)
            MetrovaEvent.SendEvent(CityEvents.StopChase);
        NoticeTheft();
        HearServer();
        var isChased = DefaultWorldUtils.DefaultWorld?.System<ChaserController>().IsChasing ?? false;
        victims = isChased ? Math.Clamp(victims, 1, PeopleRules.MostWanted) : 0;
        if (level != victims)
            BeWanted(victims);
        if (!isChased)
            reason = PoliceNews.Chase;
    }

    /// <summary>Resets the local state outside of a city. The server keeps the wanted level until the player returns.</summary>
    void Forget()
    {
        (isOver, victims, level, told, reason) = (false, 0, 0, 0, PoliceNews.Chase);
        driven = null;
    }

    /// <summary>Starts a chase when the player drives off in an emergency vehicle.</summary>
    void NoticeTheft()
    {
        var now = PlayerManager.Controller.Alive() is { IsDrivingCarAsDriver: true, InteractCompNew.DrivingComp: var seat }
            ? seat.DrivingVehicle : null;
        if (now == driven)
            return;
        driven = now;
        if (now?.VehicleConfig.vehicleCategory != Config.ConfigEnum.VehicleCategory.Emergency)
            return;
        reason = PoliceNews.TookPatrolCar;
        DefaultWorldUtils.DefaultWorld?.System<ChaserController>().StartChase();
    }

    /// <summary>Starts a chase when the server raises the wanted level, as it does for harm to the server's own people.</summary>
    void HearServer()
    {
        var now = DataManager.Player?.WantedStatusData?.WantedStatusLevel ?? 0;
        if (now > told && now > level && !isOver)
        {
            victims = (int)now;
            reason = PoliceNews.Chase;
            DefaultWorldUtils.DefaultWorld?.System<ChaserController>().StartChase();
        }
        told = now;
    }

    void CountVictims(Vector3 place, int dealer)
    {
        if (dealer != (int)FactionType.Player)
            return;
        victims++;
        reason = driven.Alive() == null ? PoliceNews.Chase : PoliceNews.RanSomebodyDown;
    }

    /// <summary>
    /// Changes the wanted level and reports it to the server. Sends a notice to the player only when a chase begins or ends.
    /// </summary>
    void BeWanted(int newLevel)
    {
        if (newLevel == 0 ? !isOver : level == 0)
            EventManager.SendEvent(PlayerEvents.PoliceNewsChanged, newLevel > 0 ? reason : PoliceNews.GotAway);
        level = newLevel;
        NetCmd.SetCrimeWantedLevel(new SetCrimeWantedLevelReq
            { WantedLevel = level, IsCaught = level == 0 && PlayerManager.PlayerArrestFsm.IsArrested }).Forget();
    }

    static void OnShout(Vector3 officer)
    {
        EventManager.SendEvent(PlayerEvents.PoliceNewsChanged, PoliceNews.AboutToCatch);
        AudioManager.Play3DAudioAtPos("Police_Shout", officer + new Vector3(0, 1.6f, 0));
    }

    static void OnShot(Vector3 muzzle, Vector3 direction)
    {
        EffectManager.PlayWithAutoFree("Effects/Muzzle.prefab", position: muzzle, rotation: Angles.Looking(direction, Vector3.UnitY))
            .Forget();
        AudioManager.Play3DAudioAtPos("Police_Shot", muzzle);
    }

    void OnHit(Vector3 muzzle, Vector3 place)
    {
        if (Time.Now < hitsAgainAt || PlayerManager.Controller.Alive() is not { } player)
            return;
        hitsAgainAt = Time.Now + BetweenHits;
        PlayerManager.CollectLocalHitDamageInfo(new DamageInfo(0, AttackerType.Npc, 0, 0, muzzle, place, 0, player.NetId, 0,
            (int)Vector3.Distance(muzzle, place)) { Damage = Damage });
    }
}
