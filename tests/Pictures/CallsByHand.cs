/*
 * Checks the small cards for calls and questions with the simulated pointer of the base class.
 * Both tests first enter the contact and open LittlePopPanel, then show cards through MuiUtil and
 * step a few frames before they read anything, so that layout and visibility are up to date. One
 * test goes through the same call twice; the other shows four cards in turn above an open screen
 * and compares their boxes.
 */
using Engine.Interface;
using Veyra.Config;
using Xunit;

namespace PicturesTests;

public sealed class CallsByHand : ByHand
{
    /// <summary>
    /// Key of the contact in ContactMap. The calls are given only this number, and the card shows
    /// the name that belongs to it.
    /// </summary>
    const int Ann = 7;

    static Root Root => UIManager.RootView;

    [Fact]
    public void The_time_of_each_phone_call_starts_at_0()
    {
        ConfigLoader.ContactMap[Ann] = new Contact { id = Ann, name = "Ann", profilePicture = "UI/Signs/person.sign" };
        WaitFor(UIManager.Open<LittlePopPanel>());
        // The second round is the real test: a clock that went on from the first call would show
        // more than 01:16.
        for (var call = 0; call < 2; call++)
        {
            MuiUtil.ShowLittlePopPhoneIncoming(Ann);
            Step(2);
            Assert.Equal((true, false), (IsShown("widget-LittlePopPhoneIncoming"), IsShown("widget-LittlePopPhoneCalling")));
            Click(Root.Find("widget-LittlePopPhoneIncoming")!.Find("btn-accept")!);
            // 3800 frames of 0.02 s are 76 s, which the card must show as minute 01 and second 16.
            Step(3800);
            Assert.Equal((false, true), (IsShown("widget-LittlePopPhoneIncoming"), IsShown("widget-LittlePopPhoneCalling")));
            var card = Root.Find("widget-LittlePopPhoneCalling")!;
            Assert.Equal(("Ann", "01", "16"),
                (card.Find<MLabel>("txt-name")!.text, card.Find<MLabel>("txt-minute")!.text, card.Find<MLabel>("txt-second")!.text));
            Click(card.Find("btn-hangUp")!);
            Step(2);
            Assert.False(IsShown("widget-LittlePopPhoneCalling"));
        }
    }

    /// <summary>
    /// A question above a screen stays between its title and the player's money, and covers neither pages nor messages. A second one is
    /// below it.
    /// </summary>
    [Fact]
    public void Questions_leave_open_screens_free()
    {
        // Height, in interface units, of the strip for one card. A first card must begin between 1
        // and 28 and end by 112.
        const float titles = 112;
        ConfigLoader.ContactMap[Ann] = new Contact { id = Ann, name = "Ann", profilePicture = "UI/Signs/person.sign" };
        WaitFor(UIManager.Open<LittlePopPanel>());
        WaitFor(UIManager.Open<FeedbackPanel>());
        // Must stay for all four rounds, since each one measures the distance to it.
        MuiUtil.ShowNotification("Payment received", autoHide: false);
        var offer = new LittlePopInfo { title = "Leo", content = "Wait for me by the water.", tip = "Y N", validTimeStamp = 99 };
        // The order matters: the invitation comes last and is measured from the bottom of the
        // confirmation, which is still open then.
        foreach (var (card, show) in new (string, Action)[]
        {
            ("widget-LittlePopPhoneIncoming", static () => MuiUtil.ShowLittlePopPhoneIncoming(Ann, isAsked: true)),
            ("widget-LittlePopPhoneCalling", static () => MuiUtil.ShowLittlePopPhoneCalling(Ann)),
            ("widget-LittlePopConfirm", () => MuiUtil.ShowLittlePopConfirm(offer)),
            ("widget-teamInvitation", () => MuiUtil.ShowTeamInvitation(offer)),
        })
        {
            show();
            Step(3);
            var above = card == "widget-teamInvitation" ? Root.Find("widget-LittlePopConfirm")!.WorldBox.Bottom : 0;
            var box = Root.Find(card)!.WorldBox;
            Assert.InRange(box.Y, above + 1, above + titles / 4);
            Assert.InRange(box.Bottom, 60, above + titles);
            // Leaves at least 400 units free on either side of the card.
            Assert.InRange(box.X, 400, Root.Box.Width - 400 - box.Width);
            // The message begins below the card, at most 112 units further down.
            Assert.InRange(Root.Find("widget-notification")!.WorldBox.Y, box.Bottom, box.Bottom + titles);
        }
        // The keys belong to the newer question. Without a screen, each has its own place again.
        Assert.False(Root.Find("txtpro-inputTip")!.IsShown);
        // With the screen closed, the invitation must go back to the left edge and into its own
        // group, two levels up.
        UIManager.Close(PanelEnum.Feedback);
        Step(3);
        Assert.InRange(Root.Find("widget-teamInvitation")!.WorldBox.X, 0, 100);
        Assert.Equal(Root.Find("gp-teamInvitation"), Root.Find("widget-teamInvitation")!.Parent!.Parent);
    }

    /// <summary>
    /// Looks at the card and its direct parent only, as either of them can hide it. The card must
    /// exist, hidden or not.
    /// </summary>
    static bool IsShown(string card) => Root.Find(card)!.Parent!.Resolved.Display != Display.None
        && Root.Find(card)!.Resolved.Display != Display.None;
}
