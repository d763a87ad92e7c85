/*
 * Offers the job MissionId to a player who enters the ring, and keeps a card for it from
 * ShowSceneInfo until the ring is destroyed.
 */
namespace Veyra.Play.Missions;

/// <summary>The ring at which the player gets the delivery job.</summary>
public sealed class DeliveryPizzaTrigger : RingTrigger
{
    WorldMissionEntryWidget? card;

    public int MissionId { get; set; }

    public async Task ShowSceneInfo()
    {
        if (await UIManager.CreateWidget<WorldMissionEntryWidget>() is not { } widget)
            return;
        (card = widget).Init(MissionId);
        // The ring may have been destroyed during the wait, when OnDestroy had no card to clear
        // yet.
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

    protected override void Enter() => Offer("#Pizza_Take", "UI/Signs/burger.sign", Accept);

    void Accept() => WorldMissionManager.AcceptWorldMission(MissionId).Forget();
}
