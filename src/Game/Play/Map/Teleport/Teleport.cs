using System.Runtime.CompilerServices;
using Veyra.Protocol;

namespace Veyra.Play.Map;

/// <summary>
/// Moves the player to another place in the city, behind the loading screen. Short distances during a match only cause a quick fade to
/// black.
/// </summary>
static class Teleport
{
    /// <summary>Height in metres above the ground at which the player is placed.</summary>
    const float Lift = 0.5f;

    /// <summary>Distance in metres up to which a teleport during a match only causes a fade.</summary>
    const float BlinkReach = 400;

    /// <summary>Duration in seconds of each half of the fade.</summary>
    const float BlinkTime = 0.25f;

    static Task last = Task.CompletedTask, current = Task.CompletedTask;

    /// <summary>Waits until no teleport is running, whether or not the last one succeeded.</summary>
    internal static ConfiguredTaskAwaitable End => WaitFor(last);

    /// <summary>
    /// Whether the player is being moved, or sees the city from above. A change of the scene waits for the end, because both affect its
    /// loading screen.
    /// </summary>
    internal static bool IsUnderWay => !current.IsCompleted || TeleportToPointManager.IsTeleporting();

    /// <summary>Starts a teleport. If another one is running or the scene is changing, this one follows.</summary>
    internal static void Start(TeleportToPointNtf request)
    {
        if (request.PlayerInfo?.Transform is not { Position: { } place } there)
        {
            MLog.Error?.Log(LogModule.Net + "TeleportToPointNtf has no position");
            return;
        }
        if (request.NeedShowFlash)
            TeleportFlash.ShowSlowly().Forget();
        // The network layer reuses the message when this method returns.
        last = Travel(last, place.ToVec3(), there.Rotate.ToQuaternion());
        last.Forget();
    }

    static async Task Travel(Task before, Vector3 place, System.Numerics.Quaternion turn)
    {
        await WaitFor(before);
        while (LaunchManager.GetCurrentState() is SwitchScene)
            await Frame.Next();
        // The player may have logged out in the meantime.
        if (PlayerManager.PlayerTransform.Alive() is { } player)
            await (current = Move(player.Position, place, turn));
    }

    static async Task Move(Vector3 from, Vector3 place, System.Numerics.Quaternion turn)
    {
        var isBlink = SceneManager.UniverseType == SceneTypeEnumProto.Dungeon && Vector3.Distance(from, place) < BlinkReach;
        MuiUtil.ClearClientInteractTip(0);
        using var hold = InputManager.Hold<DisableAllMode>();
        UIManager.EnableFloatMask();
        HeartBeatManager.ClosePing();
        PedManager.CanSpawnNew(false);
        VehicleManager.CanSpawnNew(false);
        MonsterManager.CanSpawnNew(false);
        NetObjectManager.CanSpawnNew(false);
        try
        {
            PlayerManager.Controller.Alive()?.InputComp.ResetInput();
            if (isBlink)
            {
                MuiUtil.ShowBlackFadeIn(BlinkTime);
                await Frame.Delay(BlinkTime);
            }
            else
                await UIManager.Open<LoadingNewPanel>();
            await Arrive(place, turn, isBlink);
        }
        finally
        {
            PedManager.CanSpawnNew(true);
            VehicleManager.CanSpawnNew(true);
            MonsterManager.CanSpawnNew(true);
            NetObjectManager.CanSpawnNew(true);
            if (isBlink)
                MuiUtil.HideBlackFadeOut(BlinkTime);
            else
                await UIManager.Close(PanelEnum.LoadingNew);
            HeartBeatManager.OpenPing();
            UIManager.DisableFloatMask();
        }
        NetCmd.TeleportFinish(new TeleportFinishReq { TargetPos = place.ToNetVec3() });
    }

    static ConfiguredTaskAwaitable WaitFor(Task teleport) =>
        teleport.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);

    static async Task Arrive(Vector3 place, System.Numerics.Quaternion turn, bool isBlink)
    {
        Put(place, isHeld: true);
        await SceneManager.Prepare(place);
        Tell(60, place);
        await Frame.Delay(0.5);
        Tell(80, place);
        Put(place + Vector3.UnitY * Lift, isHeld: false);
        PlayerManager.Controller.Alive()?.FsmComp.ChangeState<MoveState>();
        MLog.Info?.Log(LogModule.Net + FormattableString.Invariant($"TeleportToPointNtf ({place.X}, {place.Y}, {place.Z})"));
        Tell(99, place);
        ClientOperationUtility.AddOperation(ClientOperationEnum.ChangeScene, SceneManager.MainSceneCfgId);
        // Wait until the city around the new place is loaded. After a short distance on a race track it is loaded already, and a player who
        // leaves the scene at once doesn't see it.
        if (!isBlink && !NetManager.isSwitchingUniverse)
            await SceneManager.Settle(place);

        void Put(Vector3 where, bool isHeld)
        {
            if (PlayerManager.Controller.Alive() is not { } player)
                return;
            player.Motor.SetPositionAndRotation(where, turn);
            CameraControlBridge.GoBehind(player.Transform);
            player.Motor.IsEnabled = !isHeld;
        }
    }

    static void Tell(float percent, Vector3 place)
    {
        EventManager.SendEvent(StartEvents.OnUpdateLoadingProgress, percent);
        Trace.PostEvent("TeleportToPointLoading", $"{DayTimeManager.GetServerTimeSeconds()}", new Dictionary<string, string>
        {
            ["Progress"] = $"{percent}", ["oldPos"] = Write(PlayerManager.PlayerTransform.Alive()?.Position ?? place),
            ["newPos"] = Write(place),
            ["sceneId"] = $"{SceneManager.MainSceneCfgId}",
        });

        static string Write(Vector3 place) => FormattableString.Invariant($"({place.X:F2}, {place.Y:F2}, {place.Z:F2})");
    }
}
