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
        MLog.Info?.Log(LogModule.Mission + $"mission -- refresh progress: {data.variableGuid} - {value}");
        if (showType == MissionUiShowType.ProgressBarValue)
            View.progressProgressBar.SetValue(data.CfgIntValue > 0 ? (float)value / data.CfgIntValue : 0);
        else
        {
            // A countdown without a length takes a second.
            var left = value > 0 ? value : 1000;
            endsAt = data.SentAt + left;
            // The full length is the longest remaining time that was reported.
            timeLife = Math.Max(timeLife, left);
        }
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (showType == MissionUiShowType.ProgressBarTime && timeLife > 0)
            View.progressProgressBar.SetValue(Math.Max(endsAt - DayTimeManager.GetServerTimeStamp(), 0) / (float)timeLife);
    }
}
