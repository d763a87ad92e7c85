namespace Veyra.Play.Missions;

public static class MissionEvents
{
    public static readonly Event ClearCurMissionData = new("ClearCurMissionData");
    public static readonly Event GoalsChanged = new("GoalsChanged");
    public static readonly Event ShowMatchInfo = new("ShowMatchInfo");
    public static readonly Event MissionDialoguePlayEnd = new("MissionDialoguePlayEnd");
    public static readonly Event CutSceneEnd = new("CutSceneEnd");
    public static readonly Event<bool> ShowCutScene = new("ShowCutScene");
    public static readonly Event<int> ShowMissionSpeedText = new("ShowMissionSpeedText");
    public static readonly Event<int> MoneyTipIncreased = new("MoneyTipIncreased");
    public static readonly Event<int> ShowComboTip = new("ShowComboTip");
    public static readonly Event MissionScoreListUpdate = new("MissionScoreListUpdate");

    /// <summary>Starts, stops or resets the clock of a race. Arguments: the start in milliseconds since 1970, and the action.</summary>
    public static readonly Event<long, int> ToggleRaceTime = new("ToggleRaceTime");

    /// <summary>Starts a countdown. Arguments: the time of the message, and the duration, both in milliseconds.</summary>
    public static readonly Event<long, int> SetRaceCountdown = new("SetRaceCountdown");
}
