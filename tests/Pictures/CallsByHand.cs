using Engine.Interface;
using Veyra.Config;
using Xunit;

namespace PicturesTests;

public sealed class CallsByHand : ByHand
{
    const int Ann = 7;

    static Root Root => UIManager.RootView;

    [Fact]
    public void The_time_of_each_phone_call_starts_at_0()
    {
        ConfigLoader.ContactMap[Ann] = new Contact { id = Ann, name = "Ann", profilePicture = "UI/Signs/person.sign" };
        WaitFor(UIManager.Open<LittlePopPanel>());
        for (var call = 0; call < 2; call++)
        {
            MuiUtil.ShowLittlePopPhoneIncoming(Ann);
            Step(2);
            Assert.Equal((true, false), (IsShown("widget-LittlePopPhoneIncoming"), IsShown("widget-LittlePopPhoneCalling")));
            Click(Root.Find("widget-LittlePopPhoneIncoming")!.Find("btn-accept")!);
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

    /// <summary>A call above a screen stays between its title and the player's money, and covers neither pages nor messages.</summary>
    [Fact]
    public void A_call_leaves_open_screens_free()
    {
        const float titles = 112;
        ConfigLoader.ContactMap[Ann] = new Contact { id = Ann, name = "Ann", profilePicture = "UI/Signs/person.sign" };
        WaitFor(UIManager.Open<LittlePopPanel>());
        WaitFor(UIManager.Open<FeedbackPanel>());
        MuiUtil.ShowNotification("Payment received", autoHide: false);
        MuiUtil.ShowLittlePopPhoneIncoming(Ann, isAsked: true);
        Step(2);
        Assert.InRange(Root.Find("widget-LittlePopPhoneIncoming")!.WorldBox.Bottom, 60, titles);
        Assert.InRange(Root.Find("widget-notification")!.WorldBox.Y, titles, 200);
        MuiUtil.ShowLittlePopPhoneCalling(Ann);
        Step(2);
        Assert.InRange(Root.Find("widget-LittlePopPhoneCalling")!.WorldBox.Bottom, 60, titles);
    }

    static bool IsShown(string card) => Root.Find(card)!.Parent!.Resolved.Display != Display.None
        && Root.Find(card)!.Resolved.Display != Display.None;
}
