namespace Veyra.Play.Missions;

/// What happens in missions, for all that shows it.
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

    /// With the moment of the start, in milliseconds of Unix time, and what the clock shall do.
    public static readonly Event<long, int> ToggleRaceTime = new("ToggleRaceTime");

    /// With the moment at which it was told, and from which number on it counts.
    public static readonly Event<long, int> SetRaceCountdown = new("SetRaceCountdown");
}
