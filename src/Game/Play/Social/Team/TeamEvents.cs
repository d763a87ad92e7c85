namespace Veyra.Play.Social.Team;

/// What happens to the player's team.
public static class TeamEvents
{
    public static readonly Event EnterNewTeam = new("EnterNewTeam");
    public static readonly Event LeaveTeam = new("LeaveTeam");
    public static readonly Event UpdateTeamInfo = new("UpdateTeamInfo");
}
