using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>
/// Holds the missions that the player can begin, and the one that he plays. The server decides everything; the client only shows it.
/// </summary>
public sealed class MissionManager : BaseManager<MissionManager>
{
    readonly MissionNetHandle net = new();
    readonly MissionDisplayHandle display = new();
    readonly MissionEditorDataHandle editorData = new();
    readonly MissionEntranceHandle entrances = new();
    readonly OpenRoads roads = new();
    readonly Dictionary<uint, AcceptedMissionData> accepted = [];
    readonly Dictionary<int, Transform> rings = [];

    /// <summary>
    /// The last step in the queue. Messages about missions are handled one after the other, even if one has to wait for loading or a cut
    /// scene.
    /// </summary>
    Task last = Task.CompletedTask;

    public static MissionNetHandle netHandler => p_instance!.net;

    public static MissionDisplayHandle displayHandler => p_instance!.display;

    public static MissionEditorDataHandle editorDataHandler => p_instance!.editorData;

    public static MissionEntranceHandle entranceHandle => p_instance!.entrances;

    /// <summary>Parent of all mission rings. It is inactive during matches, which hides the rings.</summary>
    public static Transform entranceParent { get; private set; } = null!;

    public static Dictionary<int, Transform> entrancePrefab => p_instance!.rings;

    public static MissionDisplayData displayData { get; } = new();

    public static Dictionary<uint, AcceptedMissionData> acceptedMissionDict => p_instance!.accepted;

    public static List<int> completedMissionList { get; set; } = [];

    public static uint curMissionUniqueId { get; set; }

    public static int curMissionId { get; private set; }

    public static string? curMissionGuid { get; private set; }

    /// <summary>The mission that the player plays; null if there is none.</summary>
    public static MissionProperties? curMissionCfg { get; private set; }

    /// <summary>Index of the player's team.</summary>
    public static int curTeamIndex { get; set; }

    /// <summary>Index of the player in his team.</summary>
    public static int curMemberIndex { get; set; }

    /// <summary>Index of the player among all players.</summary>
    public static int curPlayerIndex { get; set; }

    public static UserMatchData matchData { get; } = new();

    public static GameInfoData gameInfo { get; } = new();

    public static GameInfoData gameSettle { get; } = new();

    /// <summary>Time of the frame in which the last mission was won; null before the first.</summary>
    public static double? WonAt { get; internal set; }

    /// <summary>The mission that the player has chosen to enter.</summary>
    public static MissionProperties? purposeMissionCfg { get; set; }

    public static void UpdateCurMissionData(int missionId, string missionGuid, MissionProperties? missionCfg) =>
        (curMissionId, curMissionGuid, curMissionCfg) = (missionId, missionGuid, missionCfg);

    /// <summary>Forgets the mission that the player has played.</summary>
    public static void ClearCurMissionData()
    {
        displayData.Clear();
        curMissionCfg = purposeMissionCfg = null;
        curMissionUniqueId = 0;
        curTeamIndex = curMemberIndex = curPlayerIndex = 0;
        matchData.Clear();
        gameInfo.Clear();
        gameSettle.Clear();
        editorDataHandler.ClearAllData();
        EventManager.SendEvent(MissionEvents.ClearCurMissionData);
    }

    /// <summary>Forgets all missions, because the player returns to the title.</summary>
    public static void Leave()
    {
        if (p_instance is not { } manager)
            return;
        manager.display.Stop();
        ClearCurMissionData();
        manager.accepted.Clear();
        manager.entrances.Clear();
        TaskManager.Clear();
        MuiTool.EffectTool?.ToggleMissionFailedEffect(false);
    }

    protected override Task OnInit()
    {
        entranceParent = new SceneObject("Mission Entrance").Transform;
        Listen(SceneCmd.PushMissionInfo, TaskManager.UpdateTaskChainsInfo);
        Listen(SceneCmd.UpdateMissionObjective, TaskManager.UpdateTaskStageObjective);
        Queue(SceneCmd.MissionSettle, display.HandleMissionSettleNtf, static (copy, news) => copy.CloneFrom(news));
        Queue(SceneCmd.MissionDisplayNtf, display.HandleMissionMissionDisplayNtf, static (copy, news) => copy.CloneFrom(news));
        Queue(SceneCmd.MissionVariableSyncNtf, editorData.RefreshUIVariable, static (copy, news) => copy.CloneFrom(news));
        Queue(SceneCmd.MissionPresentationNtf, editorData.ToggleUIPanel, static (copy, news) => copy.CloneFrom(news));
        Queue(SceneCmd.GameInfoNtf, net.HandleGameInfo, static (copy, news) => copy.CloneFrom(news));
        Queue(SceneCmd.GameSettleNtf, net.HandleGameSettle, static (copy, news) => copy.CloneFrom(news));
        Listen(SceneCmd.LevelTriggerInfoNtf, LevelManager.RefreshData);
        Listen(SceneCmd.GameTipNtf, net.HandleFloatText);
        Listen(SceneCmd.MissionResult, static told =>
        {
            if (told.MissionResultType is MissionResultType.MissionSuccess or MissionResultType.MissionDefeat)
                EventManager.SendEvent(told.MissionResultType == MissionResultType.MissionSuccess ? MatchEvents.DungeonSucceed
                    : MatchEvents.DungeonFailed, told.MissionCfgId);
        });
        Listen(SceneCmd.SetHumanCutSceneEvent, ActiveManager.SetHumanCutSceneEvent);
        Listen(SceneCmd.DeliverGoodsSettleNtf, ActiveManager.ReceiveDeliverGoodsSettle);
        Listen(SceneCmd.NarrateTriggerNtf, ActiveManager.TriggerEvent);
        Listen(HudEvents.ShowMainHud, OnMainHudShown);
        Listen(PlaceEvents.EnterScene, ToggleEntrancePrefab);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        entrances.Update();
        roads.Update();
    }

    void OnMainHudShown() => display.OnMainHudShown();

    static void ToggleEntrancePrefab(EnterSceneRes message)
    {
        // The scene isn't loaded yet, so the scene manager still has the type of the previous one.
        var kind = Start.SceneEntry.KindOf(message);
        entranceParent.Object.IsActive = kind is not (SceneTypeEnumProto.Dungeon or SceneTypeEnumProto.Match);
        // The map belongs to the scene, so the missions must be added again.
        if (kind == SceneTypeEnumProto.City)
            entranceHandle.ShowAll();
    }

    /// <summary>Handles a message when it is its turn. Copies it, because the network layer reuses messages.</summary>
    void Queue<T>(Command<T> command, Func<T, Task> handle, Action<T, T> copy) where T : class, PbObj, new() => Listen(command, news =>
    {
        var own = new T();
        copy(own, news);
        last = After(last);

        async Task After(Task before)
        {
            if (!before.IsCompleted)
                await before;
            try
            {
                await handle(own);
            }
            catch (Exception fault)
            {
                MLog.Exception(fault, $"{typeof(T).Name} of a mission");
            }
        }
    });
}
