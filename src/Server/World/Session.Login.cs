/*
 * Ties the connection to an account once its ticket is accepted, and expels the account's earlier
 * connection.
 */
using System.Net;
using Veyra.NetModule;

namespace Veyra.Server.World;

sealed partial class Session
{
    PbObj Authenticate(AuthenticateUserReq request)
    {
        if (account != 0 || server.Tickets.Accept(request.UserId, request.Token) is not { } shown)
            throw new RefusedException("登录已过期，请重新登录 The login has expired. Log in again.");
        CheckIsNew(shown);
        (account, ticket) = (request.UserId, shown);
        connection.LimitSilence(longestSilence, server.Clock);
        Session? earlier = null;
        // The update function may run again if another login interferes; its last run notes the
        // session that was really replaced.
        server.Online.AddOrUpdate(account, this, (_, known) =>
        {
            earlier = known;
            return this;
        });
        earlier?.Expel(PushSystemMessageType.OtherLogin);
        return new GatewayLoginRes { Ip = (connection.Remote as IPEndPoint)?.Address.ToString() ?? "local", IsLogin = true };
    }
}
