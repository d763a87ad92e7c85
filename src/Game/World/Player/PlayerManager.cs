/*
 * Owns the local player's controller from spawn to despawn and passes the frame callbacks on to
 * it. The static Collect methods hand hits, crashes, falls and shots to that controller, and
 * OnLateUpdate decides when the gathered data goes out as one action message. The listeners
 * registered in OnInit work the other way: they turn reported events into effects, sounds,
 * reactions and entries in Hostility. Both directions depend on the static Controller, which is
 * null before SpawnLocalPlayer and after DespawnLocalPlayer, so calls that need a living player do
 * nothing then.
 */
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>Spawns, updates and removes the local player.</summary>
public sealed class PlayerManager : BaseManager<PlayerManager>
{
    /// <summary>
    /// The order matters: SpawnLocalPlayer takes the first entry for gender 1 and the second for
    /// any other value.
    /// </summary>
    static readonly string[] templates =
        ["Prefab/Character/Player/PlayerPrefab.prefab", "Prefab/Character/Player/PlayerPrefab_Female.prefab"];

    /// <summary>Seconds between two uploads of the player's actions.</summary>
    const float UploadInterval = 0.1f;

    /// <summary>
    /// Seconds since the last attempt to upload. CollectLocalCrashData raises it to the interval to
    /// bring the next attempt forward.
    /// </summary>
    float uploadTimer;

    /// <summary>
    /// The setter also stores the value in LocalPlayer.Body, so both change together and a despawn
    /// clears both.
    /// </summary>
    public static PlayerController? Controller { get; private set => LocalPlayer.Body = field = value; }

    public static Transform? PlayerTransform => LocalPlayer.Transform;

    /// <summary>
    /// Becomes true before the controller's Init has finished, so TryUploadData also checks IsInit.
    /// </summary>
    public static bool IsPlayerSpawned { get; private set; }

    /// <summary>Returns true for the entity that is the goal of the player's current mission.</summary>
    public static Predicate<ulong> IsGoal { get; set; } = static _ => false;

    public static PlayerArrestFSM PlayerArrestFsm { get; } = new();

    public static async Task SpawnLocalPlayer(PlayerData data)
    {
        // This only warns. A gender of 0, for example, continues with the second template.
        if (data.BaseInfo is { Gender: not (1 or 2) } info)
            MLog.Warning?.Log(LogModule.Player + "PlayerManager.SpawnLocalPlayer: no body for the gender " + info.Gender);
        var body = await LoaderManager.InstantiateAsync(templates[data.Gender == 1 ? 0 : 1], data.Transform?.Position ?? default,
            Angles.ToRotation(data.Transform?.EulerAngle ?? default), Vector3.One, null);
        if (body == null)
        {
            MLog.Error?.Log(LogModule.Player + "PlayerManager.SpawnLocalPlayer: the player's body can't be loaded");
            return;
        }
        // The player may have left the scene while the body loaded.
        if (data.IsDisposed)
        {
            // Controller doesn't refer to this body yet, so DespawnLocalPlayer couldn't remove it.
            body.Destroy();
            return;
        }
        body.Name = $"Player_{data.EntityId}";
        body.GetOrAdd<RuntimeEntityAuthoring>().IsLocalPlayer = true;
        // Set before Init is awaited, so a despawn during that wait finds the controller and
        // disposes it.
        Controller = body.GetOrAdd<PlayerController>();
        InputManager.ResetToDefaultMode();
        InputManager.CanPlayerInput = true;
        IsPlayerSpawned = true;
        await Controller.Init(data);
        EventManager.SendEvent(PlayerEvents.PlayerSpawned);
    }

    public static void DespawnLocalPlayer()
    {
        // Sent while Controller is still set and before it is disposed.
        EventManager.SendEvent(PlayerEvents.PlayerDespawn);
        IsPlayerSpawned = InputManager.CanPlayerInput = false;
        Controller.Alive()?.Dispose();
        Controller = null;
        FilmedPlayer.Vehicle = null;
        GunFreeZone.ExitGunFreeZone();
    }

    /// <summary>
    /// Moves the player to the police station after an arrest. Returns false if the server refuses; the player then stays in place.
    /// </summary>
    public static async Task<bool> AfterArrestedReborn()
    {
        var answer = await NetCmd.TeleportToPoliceStation(new TeleportToPoliceStationReq());
        // An answer without a position counts as a refusal. Nothing has been changed locally at
        // this point.
        if (!answer.IsOk() || answer.Data.PlayerInfo is not { Transform: { Position: { } position } there } info)
            return false;
        var place = position.ToVec3();
        var turn = there.Rotate.ToQuaternion();
        DataManager.Player_Update(info);
        // The scene at the destination is prepared before the body moves there. The player may
        // disappear during the wait, so Controller is read again afterwards, and the result is
        // also false if he is gone.
        await SceneManager.Prepare(place);
        if (Controller.Alive() is not { } player)
            return false;
        // The player may have been caught on a bench or on the ground. These states would keep him there.
        player.FsmComp.ChangeState<MoveState>();
        player.Motor.SetPositionAndRotation(place, turn);
        // The request is sent only if the gun in hand has a magazine that can be reloaded. A
        // failure is logged and doesn't stop the teleport.
        if (player.WeaponComp.InHandWeapon is RemoteWeapon { Gun.Magazine: var magazine } gun && magazine.CheckCanReload()
            && !(await NetCmd.ChangeBulletClip(new ChangeBulletClipReq { WeaponCellIndex = gun.SlotIndex })).IsOk())
            MLog.Error?.Log(LogModule.Player + "PlayerManager.AfterArrestedReborn: ChangeBulletClip Request failed!");
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(player.Transform, false, true);
        CameraControlBridge.GoBehind(player.Transform);
        await SceneManager.Settle(place);
        // Reported only after the scene has settled around the new place.
        NetCmd.TeleportFinish(new TeleportFinishReq { TargetPos = place.ToNetVec3() });
        return true;
    }

    /// <summary>Adds a hit to the next upload. Also tells the player if the target is protected.</summary>
    public static void CollectLocalHitDamageInfo(in DamageInfo damageInfo)
    {
        if (Controller.Alive() is not { } player)
            return;
        player.Collect(damageInfo);
        if (damageInfo.AttackerType == AttackerType.Player)
            SayWhyUnharmed(damageInfo.HitEntityID);
    }

    /// <summary>Tells the player why another player can't be hurt. Does nothing if that player can be hurt.</summary>
    internal static void SayWhyUnharmed(ulong struck)
    {
        if (!PedManager.PedList.TryGetValue(struck, out var ped))
            return;
        // The first matching reason wins: if both players are peaceful, only RefuseDamageInPeace
        // is sent.
        if (Hostility.IsPeaceful(DataManager.Player))
            EventManager.SendEvent(PlayerEvents.RefuseDamageInPeace);
        else if (Hostility.IsPeaceful(ped.Data))
            EventManager.SendEvent(PlayerEvents.RefuseDamageToPeaceful);
        else if (Hostility.IsTruce(ped))
            EventManager.SendEvent(PlayerEvents.RefuseDamageInTruce);
    }

    /// <summary>Adds a vehicle's collision to the upload and sends it with the next frame, since other players are affected.</summary>
    public static void CollectLocalCrashData(in VehicleHashDamageInfo crashData)
    {
        Controller.Alive()?.Collect(crashData);
        // OnLateUpdate waits only while the timer is below the interval, so setting it equal is
        // enough.
        p_instance?.uploadTimer = UploadInterval;
    }

    public static void CollectLocalFallDamageData(in FallDamageInfo fallDamage) => Controller.Alive()?.Collect(fallDamage);

    public static void CollectLocalPlayerShotData(in ShotInfo shotInfo) => Controller.Alive()?.Collect(shotInfo);

    protected override Task OnInit()
    {
        Listen(SceneCmd.PlayerArrestedNotify, static _ => PlayerArrestFsm.Start());
        Listen(SceneEvents.Hit, OnHit);
        Listen(SceneEvents.Shot, OnShot);
        Listen(SceneEvents.Crash, OnCrash);
        // Only a blow against the local player makes its caster remembered; blows between others
        // are ignored.
        Listen(SceneEvents.Frame, static blow =>
        {
            if (blow.TargetEntity == DataManager.PlayerEntityId)
                Hostility.Remember(blow.CastEntity);
        });
        Listen(SceneEvents.Kill, OnKill);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        Controller.Alive()?.Tick(deltaTime);
        uploadTimer += deltaTime;
    }

    protected override void OnFixedUpdate() => Controller.Alive()?.FixedTick();

    protected override void OnLateFixedUpdate() => Controller.Alive()?.LateFixedTick();

    /// <summary>
    /// LateTick runs first, so an upload in the same frame contains its results. With frames of
    /// 0.04 s the timer reaches 0.04, 0.08 and 0.12, so the third frame uploads and the surplus of
    /// 0.02 is dropped.
    /// </summary>
    protected override void OnLateUpdate()
    {
        Controller.Alive()?.LateTick();
        // Shots and hits are sent at once, because the server compares them with the positions of all characters at that time.
        if (uploadTimer < UploadInterval && Controller.Alive() is not { HasFought: true })
            return;
        // Reset even if TryUploadData then sends nothing, so the next regular attempt comes a full
        // interval later.
        uploadTimer = 0;
        TryUploadData();
    }

    /// <summary>Shows a hit that the server reports. The shooter's own client has already shown it.</summary>
    static void OnHit(HitData hit)
    {
        if (Controller.Alive() is not { } player)
            return;
        player.GetComp<HitInfoComp>()?.ProcessThisFrameHitData(hit);
        if (hit.TargetEntity == player.NetId)
            Hostility.Remember(hit.AttackEntity, isShot: hit.HitType != HitKinds.Fist);
        // The player's own hits and hits without both positions end here. The attacker has already
        // been remembered above, which needs no positions.
        if (hit.AttackEntity == player.NetId || hit is not { FirePosition: { } from, HitPosition: { } place })
            return;
        // Fist hits cause no flinch and break no pane. The flinch gets the direction of flight: a
        // shot from (0, 1, 0) to (0, 1, 10) gives (0, 0, 1).
        if (hit.HitType != HitKinds.Fist && NetEntityManager.Query(hit.TargetEntity) is Controller struck)
        {
            FlinchComp.Show(struck, Vector3.Normalize(place.ToVec3() - from.ToVec3()), (BodyPartType)hit.BodyPart);
            BulletHits.BreakPane(struck, from.ToVec3());
        }
        if (hit.TargetEntity == player.NetId && hit.HitType != HitKinds.Fist)
            AudioManager.Play3DAudioAtPos("Weapon_HitBody", place.ToVec3());
    }

    static void OnShot(ShotData shot)
    {
        // Without a controller the left side is compared with null and differs from any id, so
        // other shooters' guns still fire.
        if (shot.ShooterEntity != Controller?.NetId && NetEntityManager.Query(shot.ShooterEntity) is Controller shooter)
            shooter.GetComp<WeaponComp>()?.Gun?.Gun.Fire(shot.BulletNum);
    }

    static void OnCrash(CrashData crash)
    {
        // The sound is for any struck object that isn't a vehicle, even if there is no local
        // player. The rest applies only when he is the one struck.
        if (!VehicleManager.Contains(crash.TargetEntity) && NetEntityManager.TryQueryGameObject(crash.TargetEntity, out var struck))
            AudioManager.PlayMediumHitSound(AudioManager.People, struck);
        if (Controller.Alive() is not { } player || crash.TargetEntity != player.NetId)
            return;
        player.FsmComp.BeHit(crash);
        // A vehicle without a PedController as its driver leaves nobody to remember.
        if (VehicleManager.VehiclesList.GetValueOrDefault(crash.SelfEntity)?.Driver is PedController driver)
            Hostility.Remember(driver.NetId);
    }

    static void OnKill(KillInfo kill)
    {
        if (kill.FinalHitData is { HitType: HitKinds.Gun, FirePosition: { } from, HitPosition: { } place })
            BulletHits.ShowDeath(from.ToVec3(), place.ToVec3());
        var player = Controller?.NetId;
        // Checked before the killer, so a player who kills himself gets SetMurderer and not
        // EKilled. Without a controller the id is null and neither branch runs.
        if (kill.DeadEntity == player)
        {
            if (NetEntityManager.TryQueryGameObject(kill.KillerEntity, out var killer))
                EventManager.SendEvent(EntityEvents.SetMurderer, killer.Transform);
        }
        else if (kill.KillerEntity == player)
            EventManager.SendEvent(EntityEvents.EKilled, kill);
    }

    static void TryUploadData()
    {
        // CollectAndUploadData comes last, so it isn't called while the connection is down or the
        // controller isn't initialised. A null result means that no message is sent.
        if (IsPlayerSpawned && NetManager.IsConnected && Controller.Alive() is { IsInit: true } player
            && player.CollectAndUploadData() is { } upload)
            NetCmd.Action(upload);
    }
}
