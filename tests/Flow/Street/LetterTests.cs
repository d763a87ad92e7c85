
/*
 * Follows letters through the phone: the first is claimed and deleted, the second arrives while
 * the list is open, and the third stays unread across a lost connection. Each stage relies on the
 * mailbox the previous one left behind, so the steps can't be reordered.
 */
namespace FlowTests.Street;

public class LetterTests
{
    /// <summary>Opens the letters with the phone's mail app.</summary>
    [Fact]
    public void A_player_reads_a_letter_takes_its_gift_and_deletes_it() => SharedGame.Play((game, server) =>
    {
        game.RestUntil(static () => PlayedGame.IsSeen("btn-phone") && RedDotManager.MailRedDot);
        game.Press("btn-phone");
        game.RestUntil(static () => PlayedGame.IsSeen("btn-appIcon"));
        game.Run(seconds: 0.5);
        // The first app is the one for letters.
        game.Press("btn-appIcon");
        game.RestUntil(() => PlayedGame.IsSeen("btn-claim"));
        // The button may exist in the tree while hidden, so the check fails only if it is both
        // seen and visible.
        Assert.False(PlayedGame.IsSeen("btn-delete")
            && UIManager.RootView.Find("btn-delete")!.Resolved.Visibility == Engine.Interface.Visibility.Visible);
        // Taken before the claim, because the test compares differences: 50 more money and 2 more
        // of item 101.
        var (money, drinks) = (MoneyManager.GetMoneyInt(), StoreManager.Backpack.Data.ItemAmounts.GetValueOrDefault(101));
        game.Press("btn-claim");
        game.RestUntil(() => !PlayedGame.IsSeen("btn-claim")
            && StoreManager.Backpack.Data.ItemAmounts.GetValueOrDefault(101) == drinks + 2);
        Assert.Equal(money + 50, MoneyManager.GetMoneyInt());
        game.Run(seconds: 1.1);
        game.Press("btn-delete");
        game.RestUntil(() => game.Press("btn-confirm"));
        game.RestUntil(() => DataManager.Player!.MailData!.SystemMailInfoList.Count == 0);
        game.Run(seconds: 1);
        // A letter that arrives now is listed as well.
        server.Write("News");
        // The list must hold exactly this letter, already marked as read although the test pressed
        // nothing.
        game.RestUntil(static () => PlayedGame.IsSeen("btn-delete")
            && DataManager.Player!.MailData!.SystemMailInfoList is [{ Title: "News", MailStatus: MailStatus.Read }]);
        UIManager.GoBack();
        game.RestUntil(() => !UIManager.TryGetPanel<MailPanel>(PanelEnum.Mail, out _));
        Assert.False(RedDotManager.MailRedDot);

        // The next one stays unread. The player is told of it once, not again after each lost connection.
        game.RestUntil(static () => !IsTold());
        server.Write("More news", number: 8);
        game.RestUntil(IsTold, static () => "Nobody tells the player of the letter.");
        game.RestUntil(static () => !IsTold());
        SharedGame.Line.Pull();
        game.RestUntil(static () => NetManager.isDisconnected);
        // Clears the mark by hand, so that its return proves that the mail state was applied again
        // after the reconnection.
        RedDotManager.SetMailRedDot(false);
        SharedGame.Line.PlugIn();
        game.RestUntil(static () => RedDotManager.MailRedDot);
        // Looks every tenth of a second, since a notice that comes and goes would escape a single
        // look at the end.
        for (var passed = 0.0; passed < 2; passed += 0.1)
        {
            game.Run(0.1);
            Assert.False(IsTold(), "The player is told of the same letter again.");
        }

        static bool IsTold() => PlayedGame.IsRead("A letter for you! It is in your phone.");
    });
}
