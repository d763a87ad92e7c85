namespace Veyra.Play.Missions;

/// Where the job is given.
public sealed class DeliveryPizzaTrigger : RingTrigger
{
    readonly EventListener keys = new();
    WorldMissionEntryWidget? card;
    int hint = -1;

    public int MissionId { get; set; }

    public async Task ShowSceneInfo()
    {
        if (await UIManager.CreateWidget<WorldMissionEntryWidget>() is not { } widget)
            return;
        (card = widget).Init(MissionId);
        if (this.Alive() == null)
            widget.Clear();
        else
            await ShowCard(widget);
    }

    protected override void OnDestroy()
    {
        GoOut();
        card?.Clear();
    }

    protected override void Enter()
    {
        keys.ListenInput(InputEventId.ShowTaskInfo, Accept);
        hint = MuiUtil.AddInteractTip("#Pizza_Take", "UI/Signs/burger.sign", Accept, static () => 0);
    }

    protected override void Leave()
    {
        keys.StopListening();
        if (hint > 0)
            MuiUtil.ClearClientInteractTip(hint);
    }

    void Accept() => WorldMissionManager.AcceptWorldMission(MissionId).Forget();
}
