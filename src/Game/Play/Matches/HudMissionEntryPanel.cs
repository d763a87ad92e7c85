using Engine.Interface;

namespace Veyra.Play.Matches;

/// <summary>Shows the card of an entrance while the player stands at it.</summary>
public sealed class HudMissionEntryPanel : UIPanel<HudMissionEntryView>
{
    ModeMapInfoWidget? card;

    /// <summary>The area that the card covers on the canvas. Empty if there is none.</summary>
    internal static Rect Plate => UIManager.TryGetPanel<HudMissionEntryPanel>(PanelEnum.HudMissionEntry, out var panel) && panel!.HasView
        ? panel.View.detailGroup.WorldBox : default;

    public void SetInfo(int dungeonEntranceId) => card?.SetInfo(dungeonEntranceId);

    internal void ShowKey(string cap) => card?.ShowKey(cap);

    public Task ClosePanel() => UIManager.Close(PanelEnum.HudMissionEntry);

    public override bool GoBack() => false;

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        card = await UIManager.CreateWidget<ModeMapInfoWidget>();
        if (card?.RootElement is { } root && HasView)
            View.detailGroup.Add(root);
    }

    protected override void OnClear() => card?.Clear();
}
