using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// The server has sent the player to another scene. However that ends, he has his keys again, and is where the server says.
public sealed class SwitchScene : SceneEntry
{
    /// Seconds to black, into a house and out of it.
    const float FadeTime = 1;

    /// Seconds after which he sees the scene, also without the people in it.
    const double LongestWait = 5;

    readonly EventListener listener = new();

    /// Where he goes next. Of several that come while he is on his way, the last one counts.
    static EnterSceneRes? next;

    internal static bool IsAwaited => next != null;

    protected override bool IsPlaying => true;

    /// The message may be used again.
    internal static void Start(EnterSceneRes scene)
    {
        next = new EnterSceneRes();
        next.CloneFrom(scene);
        NetManager.isSwitchingUniverse = true;
        if (LaunchManager.GetCurrentState() is Shutdown)
            LaunchManager.Fire("SwitchScene");
    }

    /// At the title nobody sends him anywhere.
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
        // The connection was lost on the way: he begins anew with what the server says now.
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
                MLog.Warning?.Log(LogModule.Reconnect + $"On the way into scene {scene.SceneCfgId}: {fault.Message}");
                while (next == null)
                    await Here(NextFrame());
            }
        }
        InputManager.ExitMode<DisableAllMode>();
        CursorManager.ForceHideCursor();
        HeartBeatManager.OpenPing();
        LaunchManager.Fire("SwitchSceneDone");
        await UIManager.Close(PanelEnum.LoadingNew);
        RedDotManager.TellOfLetter();
    }

    async Task Go(EnterSceneRes scene)
    {
        InputManager.EnterMode<DisableAllMode>();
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
        // He may have been sent on meanwhile.
        if (next != null)
            return;
        HeartBeatManager.OpenPing();
        await Finish(scene);
        EventManager.SendEvent(StartEvents.SwitchUniverse, scene);
        await HandOver();
        for (var end = Time.UnscaledNow + LongestWait; !GameWorld.IsPeopled && Time.UnscaledNow < end;)
            await Here(NextFrame());
        await Here(Task.Run(ClientOperationUtility.SaveToFile));
        // From his home he soon comes back to where he was.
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
