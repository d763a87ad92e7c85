namespace Veyra.Play.Missions;

/// The ring in which a mission begins. Whoever stands in it can read what it is about.
public sealed class MissionEntranceTrigger : RingTrigger
{
    public const string PrefabPath = "Effect/Perfab/Lightcircle/fx_Korvel_CircleTriggerArea_Yellow.prefab";

    public int missionId;
    public string missionGuid = "", missionName = "";
    public bool canAccept;

    HudMissionInfoWidget? hudMissionInfoWidget;

    protected override bool CanEnter => canAccept;

    /// Its name floats above it.
    public async Task ShowSceneInfo()
    {
        if (hudMissionInfoWidget != null || await UIManager.CreateWidget<HudMissionInfoWidget>() is not { } widget)
            return;
        hudMissionInfoWidget = widget;
        await widget.SetMissionInfo(missionGuid);
        if (this.Alive() == null)
            widget.Clear();
        else
            await ShowCard(widget);
    }

    /// <summary>Who has heard a story earns less the next time.</summary>
    internal void RefreshInfo() => hudMissionInfoWidget?.SetMissionInfo(missionGuid).Forget();

    protected override void OnDestroy()
    {
        GoOut();
        hudMissionInfoWidget?.Clear();
    }

    protected override void Enter() => Offer("#Mission_Read", "UI/Signs/flag.sign", CallBack);

    void CallBack()
    {
        ToggleName(false);
        (MissionEntryPanel.MissionId, MissionEntryPanel.MissionGuid, MissionEntryPanel.CloseAction) = (missionId, missionGuid, () =>
        {
            ToggleName(true);
            GoOut();
        });
        UIManager.Open<MissionEntryPanel>().Forget();
    }

    /// Nobody reads two things at once.
    void ToggleName(bool isShown)
    {
        if (this.Alive()?.Object.Get<SceneUi>()?.Panel.Alive() is { } name)
            name.IsActive = isShown;
    }
}
