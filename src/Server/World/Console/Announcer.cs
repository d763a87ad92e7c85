using Veyra.Protocol;
using Veyra.Server.Web;

namespace Veyra.Server.World;

/// <summary>Watches the texts of the server's owner: sends new ones to the players, and disconnects them when the city is closed.</summary>
sealed class Announcer
{
    static readonly TimeSpan interval = TimeSpan.FromSeconds(2);

    readonly GameServer server;
    readonly Lock gate = new();
    readonly ITimer timer;
    Notices told;

    internal Announcer(GameServer server)
    {
        told = server.Board.Now;
        this.server = server;
        timer = server.Clock.CreateTimer(_ => Look(), null, interval, interval);
    }

    internal void End() => timer.Dispose();

    /// <summary>Looks for new texts. Catches everything, since an exception in a timer would end the server.</summary>
    void Look()
    {
        try
        {
            Compare();
            server.Features.Get<Letters>().Announce();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "The texts of the server's owner can't be sent");
        }
    }

    void Compare()
    {
        lock (gate)
        {
            var last = told;
            var now = told = server.Board.Now;
            // Players in a match aren't disconnected before the match has ended.
            if (now.Closed != "")
                foreach (var session in server.Online.Values
                    .Where(static session => !session.IsExpelled && session.Citizen?.Scene is not MatchScene))
                    session.Expel(PushSystemMessageType.ServerMaintenance, now.Closed);
            else if (now.Marquee != last.Marquee)
                foreach (var session in server.Online.Values)
                    session.Tell(PushSystemMessageType.Marquee, now.Marquee);
        }
    }
}
