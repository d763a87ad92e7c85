using Engine.Interface;

namespace Veyra.Play.Missions;

/// A bar that runs down with the time, or shows how much there is of something.
public sealed class HudMissionProgressBarWidget : UIWidget<HudMissionProgressBarWidgetView>, IMissionLine
{
    float remainingTime, timeLife;
    MissionUiShowType showType;

    Element IMissionLine.Root => RootElement!;

    public void SetEditorData(MissionUiPanelData data)
    {
        showType = data.UiShowType;
        View.descriptionLabelPro.value = data.TextContent;
        UpdateNetData(data);
    }

    public void UpdateNetData(MissionUiPanelData data)
    {
        if (data.Own is not { } value)
            return;
        if (showType == MissionUiShowType.ProgressBarValue)
            View.progressProgressBar.SetValue(data.CfgIntValue > 0 ? (float)value / data.CfgIntValue : 0);
        else
        {
            remainingTime = Math.Max(value, 0) / 1000f;
            // The whole length is that of the first word of it.
            timeLife = Math.Max(timeLife, Math.Max(remainingTime, 1));
        }
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (showType != MissionUiShowType.ProgressBarTime)
            return;
        remainingTime = Math.Max(remainingTime - deltaTime, 0);
        View.progressProgressBar.SetValue(remainingTime / timeLife);
    }
}
