/*
 * Shows a description with a finished and a required number. SetMissionGoalCount fills it for a
 * goal in one call; as a mission line it gets SetEditorData first and UpdateNetData for later
 * values.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>Goal with a number of finished and required steps.</summary>
public sealed class HudMissionFractionWidget : UIWidget<HudMissionFractionWidgetView>, IMissionLine
{
    Element IMissionLine.Root => RootElement!;

    public void SetEditorData(MissionUiPanelData data)
    {
        View.descriptionLabelPro.value = data.TextContent;
        UpdateNetData(data);
    }

    public void SetMissionGoalCount(MissionGoalCount count)
    {
        View.descriptionLabelPro.value = count.Text ?? "";
        View.doneLabelPro.value = $"{count.CurCount}";
        View.requestLabelPro.value = $"{count.MaxCount}";
    }

    public void UpdateNetData(MissionUiPanelData data)
    {
        MLog.Info?.Log(LogModule.Mission + $"mission -- refresh fraction: {data.variableGuid} - {data.Own} / {data.CfgIntValue}");
        View.requestLabelPro.value = $"{data.CfgIntValue}";
        // Without an own value the done label keeps its text, though the total is written
        // regardless.
        if (data.Own is { } done)
            View.doneLabelPro.value = $"{done}";
    }
}
