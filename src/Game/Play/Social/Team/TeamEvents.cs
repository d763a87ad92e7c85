namespace Veyra.Play.Social.Team;

/// <summary>Events about changes in the player's team.</summary>
public static class TeamEvents
{
    public static readonly Event EnterNewTeam = new("EnterNewTeam");
    public static readonly Event LeaveTeam = new("LeaveTeam");
    public static readonly Event UpdateTeamInfo = new("UpdateTeamInfo");
}
