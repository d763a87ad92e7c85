/*
 * Runs a server on a temporary data folder and checks through logged-in clients that a letter and
 * its gift arrive exactly once. One test stops the server and starts it again on the same folder,
 * so the second half reads what the first has saved. The other rewrites letters.json while the
 * server runs and compares the titles that two players see. Titles and Collect wrap the requests
 * for the mailbox and for a gift.
 */
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

public sealed class LetterTests : IDisposable
{
    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>The gift must not be duplicated by two simultaneous requests or a restart.</summary>
    [Fact]
    public async Task The_gift_of_a_letter_is_received_exactly_once()
    {
        ulong role;
        uint letter;
        // The block ends with the client and then the server disposed, before the second server
        // opens the same folder.
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            await ada.EnterCity(role = await ada.Create("Ada"));
            letter = Assert.Single((await ada.Ask(LogicCmd.GetAllMails, new MailBoxReq())).Mails).Mailid;
            // A letter with a gift in it can't be deleted.
            Assert.False((await ada.Ask(LogicCmd.DelMailReq, new DelMailReq { Mailid = letter })).Succ);
            // Both requests are under way before either is awaited; exactly one of the two answers
            // may be true.
            var both = await Task.WhenAll(Collect(ada, letter), Collect(ada, letter));
            Assert.Single(both, true);
            Assert.False(await Collect(ada, letter + 1));
        }
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            var scene = await ada.EnterCity(role);
            var cell = Assert.Single(scene.UserData!.BackpackInfo!.BackCellList, static cell => cell.ItemInfo!.Item!.PropId == 101);
            // Every new player has one lemonade, and the gift adds two.
            Assert.Equal(1 + 2, cell.ItemInfo!.Item!.Quantity);
            Assert.Equal(550_00, scene.UserData.WalletInfo!.MoneyList[0].Quantity);
            Assert.False(await Collect(ada, letter));
            Assert.True((await ada.Ask(LogicCmd.DelMailReq, new DelMailReq { Mailid = letter })).Succ);
            Assert.Empty((await ada.Ask(LogicCmd.GetAllMails, new MailBoxReq())).Mails);
        }
    }

    [Fact]
    public async Task A_letter_from_the_owner_arrives_once_and_only_at_its_recipients()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        await ada.EnterCity(await ada.Create("Ada"));
        await bo.EnterCity(await bo.Create("Bo"));
        // The three texts are a valid list with two unusable entries, a broken one, and one that
        // uses number 7 again. The mailboxes must look the same after each.
        foreach (var said in new[]
        {
            """
            [{ "Number": 7, "Title": "Fireworks" },
             { "Number": 8, "To": ["ada"], "Title": "For you", "Gift": { "101": 100000 } }, null, { "Title": "none" }]
            """,
            "[{ ", """[{ "Number": 7, "Title": "Again" }]""",
        })
        {
            File.WriteAllText(Path.Combine(options.DataFolder, "letters.json"), said);
            // The texts differ in length, so the files get clearly different write times although
            // they are written in quick succession.
            File.SetLastWriteTimeUtc(Path.Combine(options.DataFolder, "letters.json"), DateTime.UtcNow.AddSeconds(said.Length));
            Assert.Equal(["#Letter_Welcome", "Fireworks", "For you"], await Titles(ada));
            Assert.Equal(["#Letter_Welcome", "Fireworks"], await Titles(bo));
        }
        // Mailid 2 is the place of "Fireworks" in Bo's mailbox, not its number 7 in the file,
        // which still lists that number.
        Assert.True((await bo.Ask(LogicCmd.DelMailReq, new DelMailReq { Mailid = 2 })).Succ);
        Assert.Equal(["#Letter_Welcome"], await Titles(bo));
    }

    static async Task<string[]> Titles(Player player) =>
        [.. (await player.Ask(LogicCmd.GetAllMails, new MailBoxReq())).Mails.Select(static letter => letter.Title!)];

    static async Task<bool> Collect(Player player, uint letter) =>
        (await player.Ask(SceneCmd.CollectMailReq, new CollectMailReq { Mailid = letter })).Succ;
}
