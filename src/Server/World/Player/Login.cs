using Veyra.Protocol;

namespace Veyra.Server.World;

/// Who plays, and whether he is still there.
sealed class Login : Feature
{
    const int MostGuesses = 3;

    /// For who was cut off because he talked without end. An honest client tries for longer to come back.
    static readonly TimeSpan rest = TimeSpan.FromSeconds(5);

    readonly Lock door = new();

    /// Until when, by account.
    readonly Dictionary<ulong, DateTimeOffset> resting = [];

    public Login(GameServer server) : base(server)
    {
        Answer(GatewayCmd.AuthenticateUser, Authenticate);
        Answer(GatewayCmd.PingToGateway, GiveSign);
        Answer(SceneCmd.PingToScene, GiveSign);
    }

    internal void Rest(ulong account)
    {
        lock (door)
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
        lock (door)
            return resting.TryGetValue(account, out var until) && Server.Clock.GetUtcNow() < until;
    }

    GatewayLoginRes Authenticate(Session session, AuthenticateUserReq request)
    {
        Session? earlier;
        // In one step: of several who come at once, the newest stays.
        lock (door)
        {
            if (IsResting(request.UserId))
                throw new IOException("It has talked without end.");
            if (session.Account != 0 || Server.Tickets.Accept(request.UserId, request.Token) is not { } ticket)
                throw ++session.RefusedTickets < MostGuesses
                    ? new RefusedException("The ticket is spent or unknown.", Refusal.LoginExpired)
                    : new IOException("It guesses.");
            session.Begin(request.UserId, ticket);
            earlier = Server.Online.GetValueOrDefault(session.Account);
            Server.Online[session.Account] = session;
        }
        earlier?.Expel(PushSystemMessageType.OtherLogin);
        // The line may have been cut since the ticket was shown: then nobody else would take him out again.
        if (session.HasEnded)
            Server.Forget(session);
        return new GatewayLoginRes { Ip = session.Address?.ToString() ?? "local", IsLogin = true };
    }

    Pong GiveSign(Session session, Ping ping) => new() { Stamp = Server.Clock.GetUtcNow().ToUnixTimeMilliseconds() };
}
