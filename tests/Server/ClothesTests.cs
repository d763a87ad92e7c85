/*
 * Checks over real connections what the server lets a player wear and how it treats a role that is
 * created twice. Each test starts a server on a temporary folder, logs in Ada and Bo, and compares
 * the answers with what the server then keeps and sends out. The clothes rule is seen from three
 * sides: the direct answer, the frames that both players get, and the avatar list asked for
 * afterwards.
 */
using Veyra.Protocol;
using Veyra.Server;
using static ServerTests.Cloakroom;

namespace ServerTests;

public sealed class ClothesTests : IDisposable
{
    readonly ServerOptions options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName)
        { GamePort = 0, WebPort = 0 }.WithClothes();

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>
    /// The player wears a shirt and asks for another piece. <paramref name="worn"/> is what she wears then; null if the server refuses.
    /// </summary>
    [Theory]
    [InlineData(Hat, Hood, new[] { Hat, Hood, Top, Shirt })]
    [InlineData(Hat, Crown, null)]
    [InlineData(Top, Hood, null)]
    [InlineData(Top, MansShirt, null)]
    [InlineData(Top, 999, null)]
    [InlineData(1, 999, new[] { Top, Shirt })]
    public async Task A_player_can_wear_only_clothes_that_she_owns_and_that_fit(int slot, int part, int[]? worn)
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var role = await ada.Create("Ada");
        await ada.Ask(LogicCmd.AvatarEdit, Modify(Wearing(role, (Top, Shirt))));
        var scene = await ada.EnterCity(role);
        await bo.EnterCity(await bo.Create("Bo"));
        foreach (var player in new[] { ada, bo })
            await player.Wait(frame => Of(frame) != null);

        // Only the new piece is named here, yet Top with Shirt stays in the expected list, so an
        // edit adds to what she wears. The pair (1, 999) gets a reply but leaves just Top and
        // Shirt, whereas (Top, 999) is an error.
        var (kind, _) = await ada.AskRaw(LogicCmd.AvatarEdit, Modify(Wearing(role, (slot, part))));
        Assert.Equal(worn == null ? MessageKind.Error : MessageKind.Reply, kind);
        if (worn != null)
            // Both players are told, once each.
            foreach (var player in new[] { ada, bo })
                Assert.Equal(worn, Of(await player.Wait(frame => Of(frame) != null)));
        // After a refusal worn is null, and the shirt from before must still be kept.
        var kept = (await ada.Ask(LogicCmd.UserAvatar, new UserAvatarReq())).UserAvatar!.AvatarList[0]!.PartList;
        Assert.Equal(worn ?? [Top, Shirt], kept.SelectMany(static part => new[] { part!.PartId, part.ItemId }));

        // Gives null for a frame without Ada's base info, so it serves both as the condition to
        // wait for and as the reader of her slot and item pairs.
        int[]? Of(FrameDataUpdate frame) => frame.Players.Find(player => player.EntityId == scene.EntityId)?.BaseInfo is { } info
            ? [.. info.PartList.SelectMany(static part => new[] { part!.PartId, part.ItemId })] : null;
    }

    /// <summary>A client repeats its request if the answer gets lost. Another player can't have the same name.</summary>
    [Fact]
    public async Task Creating_a_role_twice_returns_the_same_role()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var role = await ada.Create("Ada");
        // The name differs only in case and must still lead to the role that Ada already has.
        Assert.Equal(role, await ada.Create("ADA"));
        await bo.Create("Ada", result: 2);
        Assert.Single((await ada.Ask(LogicCmd.UserAvatar, new UserAvatarReq())).UserAvatar!.AvatarList);
    }

    static AvatarEditReq Modify(Avatar avatar) => new() { EditType = EditAvatarType.Modify, Avatar = avatar };
}
