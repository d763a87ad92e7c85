namespace Veyra.Base.Authored;

public partial class MissionProperties
{
    /// <summary>Largest number of players who can take part together in the city.</summary>
    public int MostPlayers => Math.Min(teamMemberAmountLimit, missionMemberMaxAmountLimit);
}
