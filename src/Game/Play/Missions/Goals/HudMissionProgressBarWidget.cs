using Engine.Interface;

namespace Veyra.Play.Missions;

/// A bar that runs down with the time, or shows how much there is of something.
public sealed class HudMissionProgressBarWidget : UIWidget<HudMissionProgressBarWidgetView>, IMissionLine
{
    /// <summary>In milliseconds; the end by the server's clock.</summary>
    long endsAt, timeLife;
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
            endsAt = data.EndsAt;
            // The whole length is that of the first word of it.
            timeLife = Math.Max(timeLife, Math.Max(value, 1000));
        }
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (showType == MissionUiShowType.ProgressBarTime && timeLife > 0)
            View.progressProgressBar.SetValue(Math.Max(endsAt - DayTimeManager.GetServerTimeStamp(), 0) / (float)timeLife);
    }
}
