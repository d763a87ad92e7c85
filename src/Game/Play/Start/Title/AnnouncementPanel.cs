/*
 * Opening the panel puts a content widget into the scroll view and then starts the query without
 * awaiting it, so the panel appears before the reply does. The reply, or the text of a connection
 * fault, is written once it arrives. Showing the panel also sets the flag that StartScreenPanel
 * checks before it lets a click start the login.
 */
namespace Veyra.Play.Start;

/// <summary>Shows the news in the player's language during the game.</summary>
public sealed class AnnouncementPanel : UIPanel<AnnouncementView>
{
    InitialAnnouncementWidget? contentWidget;

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        View.closeButton.onClick = () => UIManager.Close(this).Forget();
        contentWidget = await UIManager.CreateWidget<InitialAnnouncementWidget>();
        if (contentWidget?.RootElement is not { } root)
            return;
        View.announcementScrollView.AddElement(root);
        QueryAnnouncement(contentWidget).Forget();
    }

    protected override Task OnShow()
    {
        if (UIManager.TryGetPanel<StartScreenPanel>(PanelEnum.StartScreen, out var title))
            title!.AnnouncementShown = true;
        return Task.CompletedTask;
    }

    protected override void OnClear() => contentWidget?.Clear();

    async Task QueryAnnouncement(InitialAnnouncementWidget content)
    {
        string title, text;
        try
        {
            (title, text) = (await LoginManager.GetNotice()).Mine;
        }
        catch (IOException fault)
        {
            (title, text) = ("", fault.Message);
        }
        // The panel may have lost its view while the reply was on its way.
        if (!HasView)
            return;
        View.titleLabel.Written = title;
        content.Show(text);
    }
}
