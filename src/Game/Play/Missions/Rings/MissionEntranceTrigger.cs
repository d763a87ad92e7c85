namespace Veyra.Play.Missions;

/// The ring in which a mission begins. Whoever stands in it can read what it is about.
public sealed class MissionEntranceTrigger : Behaviour
{
    public const string PrefabPath = "Effect/Perfab/Lightcircle/fx_Korvel_CircleTriggerArea_Yellow.prefab";

    /// Metres from its middle.
    const float Reach = 1.7f;

    public int missionId;
    public string missionGuid = "";
    public bool canAccept;

    readonly EventListener keys = new();
    HudMissionInfoWidget? _hudMissionInfoWidget;
    bool _isEnter;
    int hint = -1;

    /// Its name floats above it.
    public async Task ShowSceneInfo()
    {
        if (_hudMissionInfoWidget != null || await UIManager.CreateWidget<HudMissionInfoWidget>() is not { } widget)
            return;
        _hudMissionInfoWidget = widget;
        await widget.SetMissionInfo(missionGuid);
        if (this.Alive() == null)
        {
            widget.Clear();
            return;
        }
        var card = Object.Add<SceneUi>();
        await card.Init(new Vector3(0, 2.3f, 0), new Vector3(2.2f, 2.2f, 1), default);
        await card.AddUI(widget);
    }

    protected override void Update()
    {
        var isInside = canAccept && PlayerManager.PlayerTransform is { } player
            && Vector3.DistanceSquared(player.Position, Transform.Position) < Reach * Reach;
        if (isInside == _isEnter)
            return;
        if (isInside)
            Enter();
        else
            Leave();
    }

    protected override void OnDisable() => Leave();

    protected override void OnDestroy()
    {
        Leave();
        _hudMissionInfoWidget?.Clear();
    }

    void Enter()
    {
        _isEnter = true;
        keys.ListenInput(InputEventId.ShowTaskInfo, CallBack);
        hint = MuiUtil.AddInteractTip("#Mission_Read", "UI/Signs/flag.sign", CallBack, static () => 0);
    }

    void Leave()
    {
        if (!_isEnter)
            return;
        _isEnter = false;
        keys.StopListening();
        if (hint > 0)
            MuiUtil.ClearClientInteractTip(hint);
    }

    void CallBack()
    {
        (MissionEntryPanel.MissionId, MissionEntryPanel.MissionGuid, MissionEntryPanel.CloseAction) = (missionId, missionGuid, Leave);
        UIManager.Open<MissionEntryPanel>().Forget();
    }
}
