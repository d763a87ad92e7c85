using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>
/// State in which the server moves the player to another scene. Whatever goes wrong, the player has control again at the end, in the scene
/// that the server names.
/// </summary>
public sealed class SwitchScene : SceneEntry
{
    /// <summary>Seconds of the fade to black on the way into a home or out of it.</summary>
    const float FadeTime = 1;

    /// <summary>Longest time in seconds to wait for the people in the scene before it is shown.</summary>
    const double LongestWait = 5;

    readonly EventListener listener = new();

    /// <summary>The next scene; null if none. If several messages arrive during loading, the last one counts.</summary>
    static EnterSceneRes? next;

    internal static bool IsAwaited => next != null;

    protected override bool IsPlaying => true;

    /// <summary>Starts the change. Copies the message, because the network layer reuses it.</summary>
    internal static void Start(EnterSceneRes scene)
    {
        next = new EnterSceneRes();
        next.CloneFrom(scene);
        NetManager.isSwitchingUniverse = true;
        if (LaunchManager.GetCurrentState() is Shutdown)
            LaunchManager.Fire("SwitchScene");
    }

    /// <summary>Cancels a planned change. Called at the title.</summary>
    internal static void Forget()
    {
        next = null;
        NetManager.isSwitchingUniverse = false;
    }

    public override void OnExit()
    {
        listener.StopListening();
        base.OnExit();
    }

    protected override async Task Work()
    {
        listener.Listen(ConnectionEvents.LogoutSuccess, LaunchManager.Leave);
        // After a lost connection, the change starts again with the server's new answer.
        listener.Listen(ConnectionEvents.ReturnToScene, Start);
        while (next is { } scene)
        {
            next = null;
            try
            {
                await Go(scene);
            }
            catch (IOException fault) when (next != null || !NetManager.IsConnected)
            {
                MLog.Warning?.Log(LogModule.Reconnect + $"Entering scene {scene.SceneCfgId} failed: {fault.Message}");
                while (next == null)
                    await Here(NextFrame());
            }
        }
        EnableInput();
        HeartBeatManager.OpenPing();
        LaunchManager.Fire("SwitchSceneDone");
        await UIManager.Close(PanelEnum.LoadingNew);
        RedDotManager.TellOfLetter();
    }

    async Task Go(EnterSceneRes scene)
    {
        while (Map.Teleport.IsUnderWay)
            await Here(NextFrame());
        DisableInput();
        MuiUtil.ClearClientInteractTip(0);
        if (KindOf(scene) == SceneTypeEnumProto.Dungeon)
            RedDotManager.GiveWay();
        if (!ConfigLoader.SceneInfoMap.ContainsKey(scene.SceneCfgId))
        {
            MLog.Error?.Log(LogModule.Net + $" SwicthUniverseNtf Can not find sceneCfgId: {scene.SceneCfgId}");
            scene = await GiveUp("#没有这个场景");
            if (scene.SceneCfgId == SceneManager.MainSceneCfgId && PlayerManager.IsPlayerSpawned)
            {
                GameWorld.Return(scene);
                await Finish(scene);
                return;
            }
        }
        if (KindOf(scene) == SceneTypeEnumProto.Possession || SceneManager.UniverseType == SceneTypeEnumProto.Possession)
            await Here(Blacken());
        Trace.PostEvent("SwitchScene", $"{DayTimeManager.GetServerTimeSeconds()}", new Dictionary<string, string>
        {
            ["oldSceneId"] = $"{SceneManager.MainSceneCfgId}", ["newSceneId"] = $"{scene.SceneCfgId}",
        });
        LoadingNewPanel.TargetSceneType = KindOf(scene);
        await Here(UIManager.Open<LoadingNewPanel>());
        MuiUtil.HideBlackFadeOut(0);
        GameWorld.Clear();
        await Here(MuiPanelOpenTool.ClosePanelWhenSwitchScene());
        await Arrive(scene);
        // The server may have named another scene in the meantime.
        if (next != null)
            return;
        HeartBeatManager.OpenPing();
        await Finish(scene);
        EventManager.SendEvent(StartEvents.SwitchUniverse, scene);
        await HandOver();
        for (var end = Time.UnscaledNow + LongestWait; !GameWorld.IsPeopled && Time.UnscaledNow < end;)
            await Here(NextFrame());
        // Only the main thread may read the recorded actions. The loading screen hides the pause.
        ClientOperationUtility.SaveToFile();
        // Visits to a home are short, so the memory of the city is kept for the way back.
        if (SceneManager.UniverseType != SceneTypeEnumProto.Possession)
            StreamingSceneManager.ForceGC();
    }

    async Task Finish(EnterSceneRes scene)
    {
        await FinishLoading(scene);
        NetManager.isSwitchingUniverse = next != null;
    }

    static async Task Blacken()
    {
        MuiUtil.ShowBlackFadeIn(FadeTime);
        await Frame.Delay(FadeTime);
    }

    static async Task NextFrame() => await Frame.Next();
}
