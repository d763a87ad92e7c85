using Engine.Interface;

namespace Veyra.Play.Matches;

/// <summary>Line with the player's place in a race and the number of players.</summary>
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
