namespace Veyra.Play.Missions;

/// <summary>Ways to show a value of a mission.</summary>
public enum MissionUiShowType
{
    None, ProgressBarTime, TextTime, Fraction, Text, Money, ProgressBarValue, Title, RacePlayerList, RacePlayerRank, RaceStartTimeStamp,
    RaceTimeToggle, ScoreList,
}
