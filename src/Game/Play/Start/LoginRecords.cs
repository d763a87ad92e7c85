namespace Veyra.Play.Start;

// Names as the login service writes them.

sealed record LoginTapTapReq(string kid, string mac_key, string unionid);

public sealed record ReqReLoginJson(ulong user_id, string access_token, LoginRoutine routine);

sealed record LoginRes(int code, ulong user_id, string? name, string? nickname, string? token, string? msg, string? addr,
    string? access_token);

/// Kept for the next start. No other server may see it.
sealed record StoredLogin(string server, ReqReLoginJson login);

public enum LoginRoutine { None, Guest, Steam, TapTap }
