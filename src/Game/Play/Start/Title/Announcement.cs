namespace Veyra.Play.Start;

// Names as the login service writes them.

sealed record Announcement(string? Content, CloseNotice? CloseNotice);

sealed record CloseNotice(bool game_close, string? msg);

/// What is told in play: news in each language, and a line that runs across the screen.
sealed record Notice(string? englishtitle, string? englishcontent, string? chinesetitle, string? chinesecontent,
    string? traditionalchinesetitle, string? traditionalchinesecontent, string? marquee)
{
    internal (string Title, string Content) Mine
    {
        get
        {
            var (title, content) = LocalizationManager.CurLanguage switch
            {
                EGameLanguage.SimplifiedChinese => (chinesetitle, chinesecontent),
                EGameLanguage.TraditionalChinese => (traditionalchinesetitle, traditionalchinesecontent),
                _ => (englishtitle, englishcontent),
            };
            return (title ?? "", content ?? "");
        }
    }
}
