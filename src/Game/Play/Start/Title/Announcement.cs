namespace Veyra.Play.Start;

// Names as the login service writes them.

sealed record Announcement(string? Content, CloseNotice? CloseNotice);

sealed record CloseNotice(bool game_close, string? msg);
