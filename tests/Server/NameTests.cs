/*
 * Creates characters on a running server and checks that a name is refused if it equals a taken
 * one apart from case, the encoding of accents or the width of letters.
 */
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

public sealed class NameTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Names_that_look_alike_are_refused()
    {
        await using var server = await GameServer.Start(new ServerOptions(folder) { GamePort = 0, WebPort = 0 });
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        using var cem = await Player.Login(server, "cem");
        // The pairs differ in a combining accent, in case, in full-width letters and in the final
        // sigma.
        foreach (var (name, like) in new[] { ("René", "Rene\u0301"), ("Школа", "ШКОЛА"), ("Ｌｅｏ", "leo"), ("Σίσυφος", "ΣΊΣΥΦΟΣ") })
        {
            await ada.Create(name);
            await bo.Create(like, result: 2);
        }
        foreach (var (name, like) in new[] { ("Straße", "STRASSE"), ("Iris", "İris") })
        {
            await cem.Create(name);
            await bo.Create(like, result: 2);
        }
        // Only the full-width name was changed when stored: it comes back in ordinary letters.
        var avatars = (await ada.Ask(LogicCmd.UserAvatar, new UserAvatarReq())).UserAvatar!.AvatarList;
        Assert.Equal(["René", "Школа", "Leo", "Σίσυφος"], avatars.Select(static avatar => avatar.Name));
    }
}
