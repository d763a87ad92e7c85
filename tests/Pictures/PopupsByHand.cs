/*
 * Queues three popups at once and answers them one by one: by the cancel button, the confirm
 * button and PopupManager.Decline. Seen reads what the shared frame shows before each answer,
 * while the list heard collects events and callbacks in their order, which is compared at the end.
 */
using Engine.Interface;
using Xunit;

namespace PicturesTests;

public sealed class PopupsByHand : ByHand
{
    readonly List<string> heard = [];

    [Fact]
    public void Popups_are_shown_one_after_the_other()
    {
        EventManager.Subscribe(TipEvents.ShowPopup, (bool isShown) => heard.Add($"popup {isShown}"));
        PopupManager.Show(new PopupInfoConfirm("first", () => Answer("yes"), () => Answer("no"), isShowCloseButton: true,
            closeCallback: () => Answer("close")));
        PopupManager.Show(new PopupInfoResult("second", PopupManager.Hide, () => heard.Add("gone")));
        PopupManager.Show(new PopupInfoConfirmTitle("title", "third", () => Answer("yes"), () => Answer("no")));
        Step(2);

        Assert.Equal(("first", "", true, true), Seen());
        Click(Frame.Find("btn-cancel")!);
        Step();
        Assert.Equal(("second", "", false, false), Seen());
        Click(Frame.Find("btn-confirm")!);
        Step();
        Assert.Equal(("third", "title", true, false), Seen());
        PopupManager.Decline();
        Step();
        Assert.False(PopupManager.IsAnyPopupShowing);
        Assert.Equal(Display.None, UIManager.RootView.Find("PopUp")!.Resolved.Display);
        // The first popup sends one True, and each of the two handovers to a waiting popup sends
        // two, which makes five; False comes only when none is left.
        Assert.Equal(["popup True", "no", "popup True", "popup True", "gone", "popup True", "popup True", "no", "popup False"], heard);

        // Records first and hides second, so an answer stands before the events of the next popup.
        void Answer(string answer)
        {
            heard.Add(answer);
            PopupManager.Hide();
        }
    }

    static Element Frame => UIManager.RootView.Find("widget-popUpDefault")!;

    /// <summary>Returns the popup's message and title, and whether it has a cancel and a close button.</summary>
    static (string, string, bool, bool) Seen()
    {
        // A hidden title counts as empty, whatever text its label holds.
        return (Frame.Find<MLabel>("txt-message")!.Text, IsShown("txt-title") ? Frame.Find<MLabel>("txt-title")!.Text : "",
            IsShown("btn-cancel"), IsShown("btn-close"));

        static bool IsShown(string name) => Frame.Find(name)!.Resolved.Display == Display.Flex;
    }
}
