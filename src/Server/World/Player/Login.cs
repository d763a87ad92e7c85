using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Logs clients in with their tickets, and answers their pings.</summary>
sealed class Login : Feature
{
    /// <summary>Wrong tickets after which a connection is closed.</summary>
    const int MostGuesses = 3;

    /// <summary>
    /// Time for which an account can't log in after it was disconnected for sending too many messages. Honest clients try to reconnect for
    /// longer.
    /// </summary>
    static readonly TimeSpan rest = TimeSpan.FromSeconds(5);

    readonly Lock gate = new();

    /// <summary>Time from which an account that was disconnected can log in again.</summary>
    readonly Dictionary<ulong, DateTimeOffset> resting = [];

    public Login(GameServer server) : base(server)
    {
        Answer(GatewayCmd.AuthenticateUser, Authenticate);
        Answer(GatewayCmd.PingToGateway, GiveSign);
        Answer(SceneCmd.PingToScene, GiveSign);
    }

    internal void Rest(ulong account)
    {
        lock (gate)
        {
            var now = Server.Clock.GetUtcNow();
            foreach (var (other, until) in resting)
                if (until < now)
                    resting.Remove(other);
            resting[account] = now + rest;
        }
    }

    internal bool IsResting(ulong account)
    {
        lock (gate)
            return resting.TryGetValue(account, out var until) && Server.Clock.GetUtcNow() < until;
    }

    GatewayLoginRes Authenticate(Session session, AuthenticateUserReq request)
    {
        Session? earlier;
        // The lock lets one login finish before the next begins, so that the newest of several simultaneous connections stays.
        lock (gate)
        {
            if (IsResting(request.UserId))
                throw new IOException("The account was disconnected a moment ago for sending too many messages.");
            if (session.Account != 0 || Server.Tickets.Accept(request.UserId, request.Token) is not { } ticket)
                throw ++session.RefusedTickets < MostGuesses
                    ? new RefusedException("The login ticket is unknown or was already used.", Refusal.LoginExpired)
                    : new IOException("The client has sent too many invalid tickets.");
            session.Begin(request.UserId, ticket);
            earlier = Server.Online.GetValueOrDefault(session.Account);
            Server.Online[session.Account] = session;
        }
        if (earlier != null)
        {
            earlier.Expel(PushSystemMessageType.OtherLogin);
            // Wait while the earlier connection is entering a scene. Otherwise a new role could get its first goods twice, or never.
            lock (earlier.Travel) { }
        }
        // If the connection has ended since the ticket was checked, nothing else would remove it from the list.
        if (session.HasEnded)
            Server.Forget(session);
        return new GatewayLoginRes { Ip = session.Address?.ToString() ?? "local", IsLogin = true };
    }

    Pong GiveSign(Session session, Ping ping) => new() { Stamp = Server.Clock.GetUtcNow().ToUnixTimeMilliseconds() };
}
