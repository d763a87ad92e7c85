namespace Veyra.Server.Web;

/// <summary>The reply to a login. The names are those of the JSON fields that the client reads.</summary>
sealed record LoginReply(int code, string msg = "", ulong user_id = 0, string name = "", string nickname = "", string token = "",
    string addr = "", ulong sex = 0, string access_token = "");
