using Engine.Interface;

namespace Veyra.Play.Missions;

/// <summary>Line with a bar, for the time that is left or for an amount.</summary>
public sealed class HudMissionProgressBarWidget : UIWidget<HudMissionProgressBarWidgetView>, IMissionLine
{
    /// <summary>Server time in milliseconds at which the countdown ends.</summary>
    long endsAt;

    /// <summary>Length of the countdown in milliseconds.</summary>
    long timeLife;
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
            // The full length is the longest remaining time that was reported.
            timeLife = Math.Max(timeLife, Math.Max(value, 1000));
        }
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (showType == MissionUiShowType.ProgressBarTime && timeLife > 0)
            View.progressProgressBar.SetValue(Math.Max(endsAt - DayTimeManager.GetServerTimeStamp(), 0) / (float)timeLife);
    }
}
