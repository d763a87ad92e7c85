/*
 * Loads the local player's body, puts a controller on it, passes the frame and physics ticks on to
 * that controller, and takes it all away again. Spawning sets Controller first, awaits its Init
 * and then announces the player; despawning announces first and clears afterwards. Each tick asks
 * whether the controller is still alive, so ticks without a player do nothing. The frame update
 * counts the time that the late update compares with the upload interval.
 */
using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Extension;
using Veyra.Gameplay.Flow;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Brings the local player into the world and out of it, and lets him live there.
[StandIn("the city simulation, and what weapons and crashes tell the server")]
public sealed class PlayerManager : BaseManager<PlayerManager>
{
    /// <summary>
    /// Index 0 is taken for gender 1, index 1 for every other value.
    /// </summary>
    static readonly string[] templates = ["Prefab/Character/Player/PlayerPrefab.prefab", "Prefab/Character/Player/PlayerPrefab_Female.prefab"];

    /// Seconds between two uploads of what he does.
    const float UploadInterval = 0.1f;

    float _uploadTimer;

    public static PlayerController? Controller { get; private set; }

    public static Transform? PlayerTransform => Controller.Alive()?.Transform;

    public static bool IsPlayerSpawned { get; private set; }

    public static PlayerArrestFSM PlayerArrestFsm { get; } = new();

    public static async Task SpawnLocalPlayer(PlayerData data)
    {
        // This warns and goes on: a gender of 0 or 3 gets the second template. Without BaseInfo
        // the pattern doesn't match, and nothing is logged.
        if (data.BaseInfo is { Gender: not (1 or 2) } info)
            MLog.Warning?.Log(LogModule.Player + "PlayerManager.SpawnLocalPlayer: there is no body for the gender " + info.Gender);
        var body = await LoaderManager.InstantiateAsync(templates[data.Gender == 1 ? 0 : 1], data.Transform?.Position ?? default, Angles.ToRotation(data.Transform?.EulerAngle ?? default), Vector3.One, null);
        if (body == null)
        {
            MLog.Error?.Log(LogModule.Player + "PlayerManager.SpawnLocalPlayer: the player's body can't be loaded");
            return;
        }
        body.Name = $"Player_{data.EntityId}";
        // Set before Init is awaited, so ticks can reach the controller while it still
        // initialises. The upload therefore asks for IsInit as well.
        Controller = body.GetOrAdd<PlayerController>();
        InputManager.ResetToDefaultMode();
        InputManager.CanPlayerInput = true;
        IsPlayerSpawned = true;
        await Controller.Init(data);
        EventManager.SendEvent(EventId.PlayerSpawned);
    }

    public static void DespawnLocalPlayer()
    {
        // Sent before anything is cleared, so a handler that runs at once still finds Controller
        // and PlayerTransform.
        EventManager.SendEvent(EventId.PlayerDespawn);
        IsPlayerSpawned = InputManager.CanPlayerInput = false;
        Controller.Alive()?.Dispose();
        Controller = null;
        GunFreeZone.ExitGunFreeZone();
    }

    /// Puts him before the police station. False when the server doesn't let him go there; then he stays where he is.
    public static async Task<bool> AfterArrestedReborn()
    {
        var answer = await NetCmd.TeleportToPoliceStation(new TeleportToPoliceStationReq());
        if (!answer.IsOk() || answer.Data.PlayerInfo is not { Transform: { Position: { } position } there } info)
            return false;
        var (place, turn) = (position.ToVec3(), there.Rotate.ToQuaternion());
        DataManager.Player_Update(info);
        await GameWorld.Prepare(place);
        // He may have been despawned during the two waits, so the controller is looked up only
        // now, after the world around the target is prepared.
        if (Controller.Alive() is not { } player)
            return false;
        player.Motor.SetPositionAndRotation(place, turn);
        NetCmd.TeleportFinish(new TeleportFinishReq { TargetPos = place.ToNetVec3() });
        return true;
    }

    protected override void OnUpdate(float deltaTime)
    {
        Controller.Alive()?.Tick(deltaTime);
        _uploadTimer += deltaTime;
    }

    protected override void OnFixedUpdate() => Controller.Alive()?.FixedTick();

    protected override void OnLateFixedUpdate() => Controller.Alive()?.LateFixedTick();

    protected override void OnLateUpdate()
    {
        Controller.Alive()?.LateTick();
        if (_uploadTimer < UploadInterval)
            return;
        // Starts from zero and drops what exceeds the interval. With frames of 0.03 seconds the
        // uploads come every fourth frame, 0.12 seconds apart.
        _uploadTimer = 0;
        TryUploadData();
    }

    static void TryUploadData()
    {
        if (IsPlayerSpawned && NetManager.IsConnected && Controller.Alive() is { IsInit: true } player && player.CollectAndUploadData() is { } upload)
            NetCmd.Action(upload);
    }
}
