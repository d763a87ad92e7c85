using Engine.Interface;

namespace Veyra.Play.Missions;

/// A bar that runs down with the time, or shows how much there is of something.
public sealed class HudMissionProgressBarWidget : UIWidget<HudMissionProgressBarWidgetView>, IMissionLine
{
    float _remainingTime, _timeLife;
    MissionUiShowType _showType;

    Element IMissionLine.Root => RootElement!;

    public void SetEditorData(MissionUiPanelData data)
    {
        _showType = data.UiShowType;
        View.descriptionLabelPro.value = data.TextContent;
        UpdateNetData(data);
    }

    public void UpdateNetData(MissionUiPanelData data)
    {
        if (data.Own is not { } value)
            return;
        if (_showType == MissionUiShowType.ProgressBarValue)
            View.progressProgressBar.SetValue(data.CfgIntValue > 0 ? (float)value / data.CfgIntValue : 0);
        else
        {
            _remainingTime = Math.Max(value, 0) / 1000f;
            // The whole length is that of the first word of it.
            _timeLife = Math.Max(_timeLife, Math.Max(_remainingTime, 1));
        }
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (_showType != MissionUiShowType.ProgressBarTime)
            return;
        _remainingTime = Math.Max(_remainingTime - deltaTime, 0);
        View.progressProgressBar.SetValue(_remainingTime / _timeLife);
    }
}
