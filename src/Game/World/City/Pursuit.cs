using CitySim.Damage;
using CitySim.Police;
using Veyra.Protocol;

namespace Veyra.World.City;

/// The game's side of a chase: what officers do to the player, and what ends it.
sealed class Pursuit
{
    const int Damage = 6;

    /// Seconds between two hits: the server believes no more.
    const double BetweenHits = 0.5;

    double hitsAgainAt;
    bool isOver;
    int victims, level;
    long told;
    Vehicle? driven;
    PoliceNews reason;

    internal void Begin()
    {
        MetrovaEvent.Subscribe(CityEvents.NpcShoots, OnShot);
        MetrovaEvent.Subscribe(CityEvents.PlayerShot, OnHit);
        MetrovaEvent.Subscribe(CityEvents.PlayerShot, BulletHits.OnPlayer);
        MetrovaEvent.Subscribe(CityEvents.BulletLands, BulletHits.OnLand);
        MetrovaEvent.Subscribe(CityEvents.OfficerShouts, OnShout);
        MetrovaEvent.Subscribe(CityEvents.PlayerCaught, PlayerManager.PlayerArrestFsm.Start);
        MetrovaEvent.Subscribe(CityEvents.PedestrianDied, CountVictims);
    }

    /// Nobody is after the dead, nor after whom others have caught.
    internal void Update()
    {
        if (!Define.isPlaying || DefaultWorldUtils.DefaultWorld == null)
        {
            Forget();
            return;
        }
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
    }

    /// <summary>Whoever leaves the city has not got away: the server keeps the stars until the player is back.</summary>
    void Forget()
    {
        (isOver, victims, level, told) = (false, 0, 0, 0);
        driven = null;
    }

    /// Nobody drives off in a patrol car unpunished.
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

    /// Whom he has harmed of the people whom all players meet, only the server knows.
    void HearServer()
    {
        var now = DataManager.Player?.WantedStatusData?.WantedStatusLevel ?? 0;
        if (now > told && now > level && !isOver)
        {
            victims = (int)now;
            reason = PoliceNews.AfterHim;
            DefaultWorldUtils.DefaultWorld?.System<ChaserController>().StartChase();
        }
        told = now;
    }

    void CountVictims(Vector3 place, int dealer)
    {
        if (dealer != (int)FactionType.Player)
            return;
        victims++;
        reason = driven.Alive() == null ? PoliceNews.AfterHim : PoliceNews.RanSomebodyDown;
    }

    /// All others see it, too. He hears when they begin to look for him and why, and when he has got away.
    void BeWanted(int newLevel)
    {
        if (newLevel == 0 ? !isOver : level == 0)
            EventManager.SendEvent(PlayerEvents.PoliceIsAfterHim, newLevel > 0 ? reason : PoliceNews.GotAway);
        level = newLevel;
        NetCmd.SetCrimeWantedLevel(new SetCrimeWantedLevelReq { WantedLevel = level }).Forget();
    }

    static void OnShout(Vector3 officer)
    {
        EventManager.SendEvent(PlayerEvents.PoliceIsAfterHim, PoliceNews.AboutToCatch);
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
