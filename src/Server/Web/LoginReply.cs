namespace Veyra.Server.Web;

/// Names as the client reads them.
sealed record LoginReply(int code, string msg = "", ulong user_id = 0, string name = "", string nickname = "", string token = "",
    string addr = "", ulong sex = 0, string access_token = "");
