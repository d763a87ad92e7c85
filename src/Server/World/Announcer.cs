/*
 * Compares the board's notices every two seconds with those of the previous look, and passes only
 * changes on to whoever is online. The start of a closing goes before a new marquee: that look
 * expels everybody and skips the text.
 */
using Veyra.NetModule;
using Veyra.Server.Web;

namespace Veyra.Server.World;

/// Tells those who play what the owner has written since, and sends them home when he closes the city.
sealed class Announcer
{
    static readonly TimeSpan interval = TimeSpan.FromSeconds(2);

    readonly GameServer server;
    readonly Lock door = new();
    readonly ITimer timer;
    Notices told;

    internal Announcer(GameServer server)
    {
        (this.server, told) = (server, server.Board.Now);
        timer = server.Clock.CreateTimer(_ => Look(), null, interval, interval);
    }

    internal void End() => timer.Dispose();

    void Look()
    {
        lock (door)
        {
            // The right side is evaluated from left to right, so last gets the old notices before
            // told is overwritten.
            var (last, now) = (told, told = server.Board.Now);
            if (now.Closed != "" && last.Closed == "")
                foreach (var session in server.Online.Values)
                    session.Expel(PushSystemMessageType.ServerMaintenance, now.Closed);
            else if (now.Marquee != last.Marquee)
                foreach (var session in server.Online.Values)
                    session.Tell(PushSystemMessageType.Marquee, now.Marquee);
        }
    }
}
