namespace Veyra.Play.Start;

// The property names in this file are those of the login service's JSON.

sealed record Announcement(string? Content, CloseNotice? CloseNotice);

sealed record CloseNotice(bool game_close, string? msg);

/// <summary>Announcements for players in the game: news in each language, and a text that runs across the screen.</summary>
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
