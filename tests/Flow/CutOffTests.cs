using Engine.Assets;
using Veyra.Play.Start;
using Veyra.Protocol;

namespace FlowTests;

public class CutOffTests
{
    /// <summary>
    /// The steps on the way to a role: an element that marks the step, and the buttons to press to get there besides the usual ones.
    /// </summary>
    static readonly (string Seen, string[] Way)[] steps =
    [
        ("btn-skip", []), ("btn-male", ["btn-customize"]), ("btn-clothingNav", ["btn-customize", "btn-next"]), ("btn-enter", ["btn-start"]),
        ("txt-passId", ["btn-start", "btn-enter"]),
    ];

    /// <summary>
    /// The connection breaks at each step. The player tries again, or goes to the title and starts over, until he has a role.
    /// </summary>
    [Fact]
    public void A_player_can_finish_creating_a_role_after_losing_the_connection_at_any_step()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        PlatformService.Address = line.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        for (var i = 0; i < steps.Length; i++)
        {
            GoOn(() => LaunchManager.GetCurrentState() is CreateRole && PlayedGame.IsSeen(steps[i].Seen), steps[i].Way);
            var name = RoleManager.Role?.Name;
            Assert.Equal(i == steps.Length - 1, name != null);
            line.Pull();
            GoOn(() => game.Message != null);
            line.PlugIn();
            game.Press(i % 2 == 0 ? "btn-action3" : "btn-action2");
            GoOn(() => name != null ? LaunchManager.GetCurrentState() is LoadScene : PlayedGame.IsSeen("btn-customize"));
            Assert.Equal(name, RoleManager.roleList.SingleOrDefault()?.Name);
        }

        void GoOn(Func<bool> isTrue, params string[] more) => game.RestUntil(() =>
        {
            foreach (var button in (string[])["btn-agree", "btn-login", "btn-continue", "btn-skip", .. more])
                if (!isTrue())
                    game.Press(button);
            return isTrue();
        });
    }
}
