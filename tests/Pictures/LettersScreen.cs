/*
 * Puts three letters into the player's mailbox and then opens the mail panel over them. Player
 * must exist once Talk.Begin has finished, because it is used without a check.
 */
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The mailbox with a gift that hasn't been taken.</summary>
public class LettersScreen : GamePicture
{
    protected override async Task Open()
    {
        await Talk.Begin();
        DataManager.Player!.TryUpdateMailData(
        [
            Letter(1, "#Letter_Welcome", "#Letter_Welcome_Text", 0, (10000, 50), (101, 2)),
            Letter(2, "Fireworks on Saturday", "Come to the quay at ten.", 1),
            Letter(3, "A letter with a title that is far too long for its row", "", 3, (104, 1)),
        ]);
        await UIManager.Open<MailPanel>();
    }

    static Mail Letter(uint id, string title, string text, uint state, params (uint Item, uint Count)[] gift)
    {
        const ulong sent = 1_790_000_000;
        // A higher id makes an older letter: letter 3 is sent 10,000 seconds before letter 1.
        // Expiry counts from the server's present time, so 900,000 seconds remain in each run.
        var mail = new Mail { Mailid = id, Title = title, Content = text, MailStateMask = state, SendTime = sent - id * 5000,
            Exipire = (ulong)DayTimeManager.GetServerTimeSeconds() + 900_000 };
        foreach (var (item, count) in gift)
            mail.Items.Add(new MailItem { Id = item, Num = count });
        return mail;
    }
}
