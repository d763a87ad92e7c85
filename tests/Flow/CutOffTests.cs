using Engine.Assets;
using Veyra.Play.Start;
using Veyra.Protocol;

namespace FlowTests;

public class CutOffTests
{
    /// What he sees at each step, what he presses on the way there beside what leads on, and whether he is somebody by then.
    static readonly (string Seen, string[] Way, bool IsSomebody)[] steps =
    [
        ("btn-skip", [], false), ("btn-random", [], false), ("btn-male", ["btn-customize"], false),
        ("btn-clothingNav", ["btn-customize", "btn-next"], false), ("btn-enter", ["btn-start"], false),
        ("txt-passId", ["btn-start", "btn-enter"], true), ("btn-skip", ["btn-start", "btn-enter"], true),
        ("btn-random", ["btn-start", "btn-enter"], true),
    ];

    /// As long as he has no name he begins anew, and from then on he is who he has made.
    [Fact]
    public void Wherever_he_is_cut_off_he_finds_his_way()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        PlatformService.Address = line.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        for (var i = 0; i < steps.Length; i++)
        {
            var (seen, way, isSomebody) = steps[i];
            GoOn(() => LaunchManager.GetCurrentState() is CreateRole && RoleManager.Role != null == isSomebody && PlayedGame.IsSeen(seen), way);
            var name = RoleManager.Role?.Name;
            line.Pull();
            GoOn(() => game.Message != null);
            line.PlugIn();
            // He tries again, or has closed the game and begins at the title.
            game.Press(i % 2 == 0 ? "btn-action3" : "btn-action2");
            GoOn(() => isSomebody ? LaunchManager.GetCurrentState() is LoadScene : PlayedGame.IsSeen("btn-customize"));
            Assert.Equal(name, RoleManager.roleList.SingleOrDefault()?.Name);

            LoginManager.ClearLoginInfo();
            Preferences.SetString("CUR_ACCOUNT", $"player {i}");
            LaunchManager.Leave();
            game.RestUntil(static () => PlayedGame.IsSeen("btn-login"));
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
