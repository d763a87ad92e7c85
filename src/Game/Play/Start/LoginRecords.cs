namespace Veyra.Play.Start;

// The property names in this file are those of the login service's JSON.

sealed record LoginTapTapReq(string kid, string mac_key, string unionid);

public sealed record ReqReLoginJson(ulong user_id, string access_token, LoginRoutine routine);

sealed record LoginRes(int code, ulong user_id, string? name, string? nickname, string? token, string? msg, string? addr,
    string? access_token);

/// <summary>A login that is saved for the next start. It must only be sent to the server that it names.</summary>
sealed record StoredLogin(string server, ReqReLoginJson login);

public enum LoginRoutine { None, Guest, Steam, TapTap }
