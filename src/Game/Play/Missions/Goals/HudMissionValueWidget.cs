using Engine.Interface;

namespace Veyra.Play.Missions;

/// <summary>Line with a text, a number, an amount of money, a countdown or a stopwatch.</summary>
public sealed class HudMissionValueWidget : UIWidget<HudMissionValueWidgetView>, IMissionLine
{
    const int Start = 1, Halt = 2, Reset = 3;

    MissionUiShowType uiType;

    /// <summary>Server time in milliseconds at which the countdown ends or the stopwatch started; 0 before that.</summary>
    long mark;

    /// <summary>True while the countdown or the stopwatch stands still.</summary>
    bool isStop = true;

    /// <summary>Seconds of the countdown or milliseconds of the stopwatch that are shown. The text is only written if it changes.</summary>
    long shown = -1;

    Element IMissionLine.Root => RootElement!;

    public void SetEditorData(MissionUiPanelData data)
    {
        uiType = data.UiShowType;
        View.descriptionLabelPro.value = data.TextContent;
        UpdateNetData(data);
    }

    public void UpdateNetData(MissionUiPanelData data)
    {
        MLog.Debug?.Log(LogModule.Mission + $"HudMissionValueWidget -- refresh {uiType}: {data.variableGuid} - {data.OwnText}");
        if (uiType == MissionUiShowType.Text)
            View.amountLabelPro.value = data.OwnText ?? View.amountLabelPro.value;
        else if (data.Own is { } value)
            Take(value, data.EndsAt);
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (isStop)
            return;
        if (uiType == MissionUiShowType.TextTime)
            RefreshTime(mark - DayTimeManager.GetServerTimeStamp());
        else if (uiType == MissionUiShowType.RaceTimeToggle && DayTimeManager.GetServerTimeStamp() - mark >= shown + MissionTime.Pause)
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
                // A negative number is the rest of a countdown that has been stopped.
                (mark, isStop, shown) = (end, value < 0, -1);
                RefreshTime(isStop ? -value : mark - DayTimeManager.GetServerTimeStamp());
                break;
            case MissionUiShowType.RaceTimeToggle:
                if (value is Start or Reset)
                    mark = value == Start && MissionManager.editorDataHandler.RaceStartStamp is > 0 and var start
                        ? start : DayTimeManager.GetServerTimeStamp();
                isStop = value == Halt || value is not (Start or Reset) && isStop;
                // A stopped clock keeps its time, however often the server repeats the command.
                if (!isStop || shown < 0)
                    RefreshMiniTime();
                break;
        }
    }

    /// <summary>Shows the milliseconds left of the countdown as whole minutes and seconds.</summary>
    void RefreshTime(long left)
    {
        var seconds = Math.Max(left, 0) / 1000;
        if (seconds == shown)
            return;
        shown = seconds;
        View.amountLabelPro.value = $"{seconds / 60:D2}:{seconds % 60:D2}";
        View.amountLabelPro.SetClass("accent", seconds <= 10 && !isStop);
    }

    void RefreshMiniTime()
    {
        shown = mark == 0 ? 0 : Math.Max(DayTimeManager.GetServerTimeStamp() - mark, 0);
        View.amountLabelPro.value = MissionTime.Format(shown);
    }
}
