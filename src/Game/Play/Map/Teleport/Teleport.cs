using Veyra.Protocol;

namespace Veyra.Play.Map;

/// Takes the player to another point of the city, behind the loading screen. Who is put back onto a track only blinks.
static class Teleport
{
    /// Metres above the ground at which he is let go.
    const float Lift = 0.5f;

    /// Metres, and seconds for each half.
    const float BlinkReach = 400, BlinkTime = 0.25f;

    static Task last = Task.CompletedTask;

    /// Who is sent on while he still travels goes there next.
    internal static void Start(TeleportToPointNtf request)
    {
        if (request.PlayerInfo?.Transform is not { Position: { } place } there)
        {
            MLog.Error?.Log(LogModule.Net + "TeleportToPointNtf names no place");
            return;
        }
        if (request.NeedShowFlash)
            TeleportFlash.ShowSlowly().Forget();
        // The message is used again as soon as this returns.
        last = Travel(last, place.ToVec3(), there.Rotate.ToQuaternion());
        last.Forget();
    }

    static async Task Travel(Task before, Vector3 place, System.Numerics.Quaternion turn)
    {
        await before.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
        var isBlink = SceneManager.UniverseType == SceneTypeEnumProto.Dungeon && PlayerManager.PlayerTransform.Alive() is { } player
            && Vector3.Distance(player.Position, place) < BlinkReach;
        MuiUtil.ClearClientInteractTip(0);
        CursorManager.ForceHideCursor();
        InputManager.EnterMode<DisableAllMode>();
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
            InputManager.ExitMode<DisableAllMode>();
            UIManager.DisableFloatMask();
        }
        NetCmd.TeleportFinish(new TeleportFinishReq { TargetPos = place.ToNetVec3() });
    }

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
        // What is around the track is there already.
        if (!isBlink)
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
