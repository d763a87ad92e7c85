using Engine.Interface;

namespace Veyra.Play.Missions;

/// <summary>Line with a text, a number, an amount of money, a countdown or a stopwatch.</summary>
public sealed class HudMissionValueWidget : UIWidget<HudMissionValueWidgetView>, IMissionLine
{
    const int Start = 1, Halt = 2, Reset = 3;

    MissionUiShowType uiType;

    /// <summary>Server time in milliseconds at which the countdown ends or the stopwatch started.</summary>
    long mark;
    bool isStop = true;

    /// <summary>Number that is shown. The text is only written if it has changed.</summary>
    int shown = -1;

    Element IMissionLine.Root => RootElement!;

    public void SetEditorData(MissionUiPanelData data)
    {
        uiType = data.UiShowType;
        View.descriptionLabelPro.value = data.TextContent;
        UpdateNetData(data);
    }

    public void UpdateNetData(MissionUiPanelData data)
    {
        if (uiType == MissionUiShowType.Text)
            View.amountLabelPro.value = data.OwnText ?? "";
        else if (data.Own is { } value)
            Take(value, data.EndsAt);
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (uiType == MissionUiShowType.TextTime)
            RefreshTime();
        else if (uiType == MissionUiShowType.RaceTimeToggle && !isStop)
            RefreshMiniTime();
    }

    void Take(int value, long end)
    {
        switch (uiType)
        {
            case MissionUiShowType.Money:
                View.amountLabelPro.value = MissionMoney.Format(value);
                break;
            case MissionUiShowType.TextTime:
                mark = end;
                RefreshTime();
                break;
            case MissionUiShowType.RaceTimeToggle:
                if (value is Start or Reset)
                    mark = value == Start && MissionManager.editorDataHandler.RaceStartStamp is > 0 and var start
                        ? start : DayTimeManager.GetServerTimeStamp();
                isStop = value == Halt || value is not (Start or Reset) && isStop;
                RefreshMiniTime();
                break;
        }
    }

    /// <summary>Updates the countdown. Seconds are rounded up, so 0 only appears at the end.</summary>
    void RefreshTime()
    {
        var seconds = (int)((Math.Max(mark - DayTimeManager.GetServerTimeStamp(), 0) + 999) / 1000);
        if (seconds == shown)
            return;
        shown = seconds;
        View.amountLabelPro.value = $"{seconds / 60:D2}:{seconds % 60:D2}";
        View.amountLabelPro.SetClass("accent", seconds <= 10);
    }

    void RefreshMiniTime()
    {
        var tenths = (int)(Math.Max(DayTimeManager.GetServerTimeStamp() - mark, 0) / 100);
        if (tenths == shown)
            return;
        shown = tenths;
        View.amountLabelPro.value = $"{tenths / 600:D2}:{tenths / 10 % 60:D2}.{tenths % 10}";
    }
}
