/*
 * Puts the player among a mate, a wanted player and a passive one, and takes four pictures: noon,
 * night, the large map and his own page. The team is told first, to the team manager and to the
 * HUD. The same people are then sent twice, as characters in the frame data and as the list for
 * the marks on the map, with matching entity ids. The map is closed before his own page opens.
 */
using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>
/// A team mate, a player wanted by the police, and a stranger in passive mode: their names by day and at night with the small map, and the
/// mates on the large one. On his own page the player changes his mode.
/// </summary>
public class Mates : CoursePicture
{
    static readonly Vector3 place = new(160, 0.02f, -150);

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        // The box is 1 high with its middle at -0.5, so its top is the ground at 0.
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(1000, 1, 1000), 0x6E8FA6);
        TestGround.Enter(content, place);
        TestGround.WaitFor(TeamManager.CreateInstance());
        TestGround.WaitFor(PlayHud.Open());
        TestGround.WaitFor(UIManager.Open<HudSharedPanel>());
        var team = new TeamInfoProto { TeamId = 7, TeamLeader = 1 };
        foreach (var (account, name) in new[] { (1ul, "Leo"), (2ul, "Mia 208") })
            team.MemberList.Add(new()
                { MemberNumber = (uint)account, BaseInfo = new() { AccountId = account, RoleId = account, RoleName = name } });
        TeamManager.Tell(new SocialTeamData { TeamProto = team });
        // Carries the same team id, 7, as the team above and the mates in the list below; with
        // another one they would be strangers.
        PlayHud.Tell(new PlayerDataUpdate { EntityId = PlayHud.Self, TeamInfo = new() { TeamInfo = new() { TeamId = 7 } } });
        var people = new FrameDataUpdate();
        var known = new PBList<BriefPlayerInfo>();
        foreach (var (id, name, aside, status) in new[] { (2ul, "Mia 208", -1.6f, new WantedStatusProto()),
            (3ul, "Bo", 0.4f, new WantedStatusProto { WantedLevel = 2 }), (4ul, "Cleo", 2f, new WantedStatusProto { PassiveMode = true }) })
        {
            var info = new HumanBaseInfo { Id = id, RoleId = id, Gender = 1 + (uint)id % 2, Name = name };
            var there = new TransformSnapShot { Position = (place + new Vector3(aside, 0, 5)).ToNetVec3(), Rotate = new() { Y = 180 } };
            // Entity ids are role ids plus 10, so Mia is 12 both here and in the list for the map.
            // Of these three only she gets team 7; the others get 0.
            people.Players.Add(new() { EntityId = id + 10, BaseInfo = info, Transform = there, WantedStatusInfo = status });
            known.Add(new() { EntityId = id + 10, BaseInfo = info, Transform = there, TeamId = id == 2 ? 7ul : 0 });
        }
        // Another team mate is some streets away.
        known.Add(new() { EntityId = 15, TeamId = 7, BaseInfo = new() { Id = 5, Name = "Ann" },
            Transform = new() { Position = (place + new Vector3(-90, 0, 60)).ToNetVec3(), Rotate = new() } });
        // Ann is missing from this data and is only in the list, about 108 units away, so she can
        // appear as a mark but not as a character.
        DataManager.UpdateFrameData(people, false);
        MapManager.LegendControl.UpdatePedLegends(known);
        var pictures = new List<Picture>();
        foreach (var hour in new[] { 12, 23 })
        {
            Graphics.Daylight = Daylight.At(hour);
            TestGround.Hold("", 2.5);
            Stage.Run(0.2f);
            pictures.Add(Graphics.Read().Resized(960, 540));
        }
        TestGround.WaitFor(UIManager.Open<MapPanel>());
        TestGround.Hold("", 1);
        pictures.Add(Graphics.Read().Resized(960, 540));
        TestGround.WaitFor(MuiModelTool.CreateInstance());
        TestGround.WaitFor(UIManager.Close(PanelEnum.Map));
        TestGround.WaitFor(ShowOwnPage());
        TestGround.Hold("", 1);
        pictures.Add(Graphics.Read().Resized(960, 540));
        return Sheet.Of(pictures, 2);

        static async Task ShowOwnPage()
        {
            var panel = await UIManager.Open<CareerPanel>();
            await panel!.ShowPlayer(new UserRes { User = new() { Id = 1, RoleId = 1, Name = "Leo", Gender = 1 } }, isOwn: true);
        }
    }
}
