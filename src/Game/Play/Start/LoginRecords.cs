namespace Veyra.Play.Start;

// Names as the login service writes them.

sealed record LoginTapTapReq(string kid, string mac_key, string unionid);

/// Also what is kept for the next start.
public sealed record ReqReLoginJson(ulong user_id, string access_token, LoginRoutine routine);

sealed record LoginRes(int code, ulong user_id, string? name, string? nickname, string? token, string? msg, string? addr,
    string? access_token);

public enum LoginRoutine { None, Guest, Steam, TapTap }
