namespace Veyra.Play.Matches;

/// <summary>
/// Button with which the player confirms the preparation for a loot run. Afterwards it shows how many players are still missing.
/// </summary>
public sealed class ConfigConfirmWidget : UIWidget<ConfigConfirmWidgetView>
{
    public void SetData(Action onConfirmed) => View.confirmButton.onClick = onConfirmed;

    public void Refresh(StoreMatchInfoData match)
    {
        var isReady = match.IsReady;
        View.confirmButton.IsShown = !isReady;
        View.waitingGroup.IsShown = isReady;
        View.waitingLabelPro.value = Phrase.Of("等待其他玩家 {0}/{1}", match.Match.State?.ReadySet.Count ?? 0, match.PlayerCount);
    }
}
