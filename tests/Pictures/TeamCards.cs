/*
 * Opens the HUD, presses its team button and takes two pictures: one before any team is told, and
 * one after a message about a team of four. The team manager and the HUD must be complete before
 * the button is pressed.
 */
using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The cards of the player's team, which replace the map.</summary>
public class TeamCards : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(TeamManager.CreateInstance());
        TestGround.WaitFor(PlayHud.Open());
        UIManager.RootView.Find<MButton>("btn-team")!.onClick!();
        var moments = new List<Picture> { See() };
        var team = new TeamInfoProto { TeamId = 7, TeamLeader = 2 };
        var names = new[] { "Leo", "Mia 208", "Somebody with a name that is long", "Ann" };
        // The first member gets number 1, role 0 and gender 1; the last gets number 4, role 3,
        // gender 2 and is the one offline.
        for (var i = 0; i < names.Length; i++)
            team.MemberList.Add(new TeamMemberProto
            {
                MemberNumber = (uint)i + 1, IsOffline = i == 3,
                BaseInfo = new UserBaseProto { AccountId = (ulong)i, RoleId = (ulong)i, RoleName = names[i], Gender = i % 2 + 1 },
            });
        team.TeamLeader = 1;
        TeamManager.Tell(new SocialTeamData { TeamProto = team });
        moments.Add(See());
        return Sheet.Of(moments, 1);

        // Lets half a second pass without keys, so that the interface can react before the picture
        // is read.
        static Picture See()
        {
            TestGround.Hold("", 0.5);
            return Graphics.Read();
        }
    }
}
