/*
 * Asks a yes-or-no question in a phone panel of its own. Either button closes the panel, and only
 * confirming also runs the answer.
 */
namespace Veyra.Play.Phone;

/// <summary>Shows a question on the phone's screen.</summary>
public sealed class PhonePopUpDefaultPanel : UIPanel<PhonePopUpDefaultView>
{
    PhonePopUpDefaultWidget? dialog;

    public static async Task Ask(string question, Action answer)
    {
        if (await UIManager.Open<PhonePopUpDefaultPanel>() is not { } panel
            || await UIManager.CreateWidget<PhonePopUpDefaultWidget>() is not { } made)
            return;
        // The panel may have been closed while the widget was created. It would then never clear
        // the widget, so that happens here.
        if (!panel.isOpen)
        {
            made.Clear();
            return;
        }
        panel.dialog = made;
        panel.View.phonePopUpGroup.Add(made.RootElement!);
        made.SetInfo(question, () =>
        {
            UIManager.Close(panel).Forget();
            answer();
        }, () => UIManager.Close(panel).Forget());
    }

    protected override void OnClear() => dialog?.Clear();
}
