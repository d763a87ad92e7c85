using Engine.Interface;

namespace Veyra.Play.Matches;

/// The place of the player in a race, of how many.
public sealed class RacingRankingWidget : UIWidget<RacingRankingWidgetView>, IMissionLine
{
    Element IMissionLine.Root => RootElement!;

    public void SetEditorData(MissionUiPanelData data)
    {
        View.rankingTitleLabelPro.value = data.TextContent;
        UpdateNetData(data);
    }

    public void UpdateNetData(MissionUiPanelData data)
    {
        if (data.Own is not { } place)
            return;
        View.rankingInfoLabelPro.value = $"{place}";
        View.RacingNumberLabelPro.value = $"/{data.IntList?.Count ?? 1}";
    }
}
