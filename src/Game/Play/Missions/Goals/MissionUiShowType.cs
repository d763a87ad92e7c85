namespace Veyra.Play.Missions;

/// How one live value of a mission is shown.
public enum MissionUiShowType
{
    None, ProgressBarTime, TextTime, Fraction, Text, Money, ProgressBarValue, Title, RacePlayerList, RacePlayerRank, RaceStartTimeStamp,
    RaceTimeToggle, ScoreList,
}
