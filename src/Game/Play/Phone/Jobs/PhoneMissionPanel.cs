/*
 * Chooses on opening between a group for the current mission and one for the idle state, and
 * doesn't update them afterwards. When idle, FindNext supplies a hint about the nearest mission
 * whose entrance exists in the world. Cancelling quits the mission and closes the panel; the other
 * two buttons only close it.
 */
namespace Veyra.Play.Phone.Jobs;

/// <summary>Shows the current mission and lets the player abandon it.</summary>
public sealed class PhoneMissionPanel : UIPanel<PhoneMissionView>
{
    protected override Task OnOpen()
    {
        var isBusy = WorldMissionManager.IsInWorldMission;
        View.infoGroup.IsShown = isBusy;
        View.emptyGroup.IsShown = !isBusy;
        // If FindNext returns null, the label keeps the text it already has.
        if (!isBusy && FindNext() is { } next)
            View.emptyLabel.text = next;
        View.playerNameLabel.Written = DataManager.Player?.BaseInfo?.Name ?? "";
        View.contentLabel.Text = MissionManager.curMissionCfg?.missionName ?? "#运送外卖";
        View.backButton.onClick = Leave;
        View.inviteButton.onClick = Leave;
        View.cancelButton.onClick = () =>
        {
            WorldMissionManager.QuitWorldMission();
            Leave();
        };
        return Task.CompletedTask;
    }

    /// <summary>Returns a text about the nearest available mission, or null if there is none.</summary>
    static string? FindNext()
    {
        if (PlayerManager.PlayerTransform is not { } player)
            return null;
        // A chain without an entrance gets a null Ring and is dropped. If none remain,
        // FirstOrDefault returns a tuple whose Ring is null, which the return below checks.
        var next = TaskManager.TaskChains.Values
            .Select(static chain => (Chain: chain, Ring: MissionManager.entrancePrefab.GetValueOrDefault(chain.EntryId)))
            .Where(static one => one.Ring.Alive() != null).OrderBy(one => Vector3.Distance(one.Ring!.Position, player.Position))
            .FirstOrDefault();
        // The cast cuts off the fraction, so 12.9 m is shown as 12.
        return next.Ring == null ? null : Phrase.Of("下一份工作：{0}，{1}，{2}米", Phrase.Of(next.Chain.Name),
            TaskManager.PayOf(next.Chain.EntryId), (int)Vector3.Distance(next.Ring.Position, player.Position));
    }

    void Leave() => UIManager.Close(this).Forget();
}
