/*
 * Checks that test scenes and typed commands work only if the server's TakesCommands option is on.
 * Both tests run a closed server first and then an open one on the same data folder, so the role
 * made on the first is there on the second. The servers must follow one another, because a folder
 * can't be used by two at once.
 */
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

public sealed class CommandTests : IDisposable
{
    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>
    /// Servers that take no commands refuse to open test scenes. They still answer some messages that have no effect, so that the client
    /// logs no errors.
    /// </summary>
    [Fact]
    public async Task Test_scenes_open_only_on_servers_that_take_commands()
    {
        const int room = 2;
        // The block ends the first server before the second one starts on the same folder.
        await using (var closed = await GameServer.Start(options))
        {
            using var ada = await Player.Login(closed, "ada");
            await ada.EnterCity(await ada.Create("Ada"));
            Assert.Equal(MessageKind.Error, (await ada.AskRaw(LogicCmd.StartEnterTestScene,
                new EnterTestSceneReq { SceneCfgId = room })).Kind);
            foreach (var kind in new[]
            {
                (await ada.AskRaw(SceneCmd.TeleportFinish, new TeleportFinishReq())).Kind,
                (await ada.AskRaw(SceneCmd.ControlMoveEvent, new ControlMoveEvent())).Kind,
                (await ada.AskRaw(SceneCmd.UploadAttributeAction, new UploadAttributeActionReq())).Kind,
            })
                Assert.Equal(MessageKind.Reply, kind);
        }
        await using var server = await GameServer.Start(options with { TakesCommands = true });
        using var again = await Player.Login(server, "ada");
        await again.EnterCity(0);
        // Told and not asked, because the result to check is the message that sends the player to
        // the scene.
        again.Tell(LogicCmd.StartEnterTestScene, new EnterTestSceneReq { SceneCfgId = room });
        Assert.Equal(room, (await again.HearWhereTo()).SceneCfgId);
    }

    /// <summary>
    /// The flag says whether an open server accepts the command; a closed one must refuse them all.
    /// NaN is a number to .NET's float parser, yet it must not pass as a coordinate.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("regainhp ", true)]
    [InlineData("invincible ", true)]
    [InlineData("give 101 2", true)]
    [InlineData("give 101 many", false)]
    [InlineData("tp 10 1 5", true)]
    [InlineData("tp 10 1", false)]
    [InlineData("tp NaN 1 5", false)]
    [InlineData("summon 999999 1,2,3 1", false)]
    [InlineData("generate 1 1,2,3 1", true)]
    [InlineData("generate 999999 1,2,3 1", false)]
    [InlineData("addbullet ", false)] // Nobody begins with a gun in the hand.
    [InlineData("print_task_list ", true)]
    [InlineData("accept_task 1", false)]
    public async Task Commands_run_only_if_the_owner_allows_them(string command, bool isKnown)
    {
        var role = 0ul;
        // The closed server comes first, since that pass creates the role whose id the second pass
        // reuses.
        foreach (var isOpen in new[] { false, true })
        {
            await using var server = await GameServer.Start(options with { TakesCommands = isOpen });
            using var ada = await Player.Login(server, "ada");
            await ada.EnterCity(role = isOpen ? role : await ada.Create("Ada"));
            var answer = await ada.AskRaw(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = "/ke* gm " + command });
            // For "give 101 2" an error is expected from the closed server and none from the open
            // one. For "tp 10 1" both must answer with an error.
            Assert.Equal(isOpen && isKnown, answer.Kind != MessageKind.Error);
        }
    }
}
