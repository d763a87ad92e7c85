namespace Veyra.Play.Missions;

/// <summary>The ring at which a mission begins. The player can read its description there.</summary>
public sealed class MissionEntranceTrigger : RingTrigger
{
    public const string PrefabPath = "Effect/Perfab/Lightcircle/fx_Korvel_CircleTriggerArea_Yellow.prefab";

    public int missionId, mapIcon;
    public string missionGuid = "", missionName = "";
    public bool canAccept;

    HudMissionInfoWidget? hudMissionInfoWidget;

    protected override bool CanEnter => canAccept;

    /// <summary>Shows the mission's name above the ring.</summary>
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

    /// <summary>Updates the pay, which is lower for missions that the player has already completed.</summary>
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

    /// <summary>Shows or hides the name above the ring. It is hidden while the description is open.</summary>
    void ToggleName(bool isShown)
    {
        if (this.Alive()?.Object.Get<SceneUi>()?.Panel.Alive() is { } name)
            name.IsActive = isShown;
    }
}
