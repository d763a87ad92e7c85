using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Manages trailers, which are vehicles without a seat. The client of the player who tows one moves it, even if other players are nearer.
/// </summary>
sealed class Trailers(GameServer server) : Feature(server)
{
    /// <summary>
    /// Maximum distance in metres between the middle of a vehicle and the coupling of its trailer, which is the trailer's position.
    /// </summary>
    const float AtHitch = 5;

    /// <summary>Frames between two checks of whether trailers are still being towed.</summary>
    const int LookInterval = 15;

    readonly List<Vehicle> towed = [];
    int frame;

    /// <summary>Lets the client of a towing player move the trailer. Returns false if the player isn't towing it.</summary>
    internal bool Take(Citizen citizen, Vehicle trailer)
    {
        var isTowedByOther = trailer.Host is { } other && other != citizen && IsTowing(other, trailer);
        if (trailer.Seats.Length > 0 || !IsTowing(citizen, trailer) || isTowedByOther)
            return false;
        if (trailer.Host != citizen)
            Give(trailer, citizen);
        return true;
    }

    internal override void Tick()
    {
        if (++frame % LookInterval != 0)
            return;
        for (var i = towed.Count - 1; i >= 0; i--)
            if (towed[i] is { IsGone: false, Host: { } host } trailer && IsTowing(host, trailer))
                trailer.LeftAt = Universe.Now;
            else
            {
                Give(towed[i], null);
                towed.RemoveAt(i);
            }
    }

    static bool IsTowing(Citizen citizen, Vehicle trailer) => citizen.Session.Citizen == citizen
        && citizen.Seat is { Index: 0, Vehicle: var truck }
        && truck.Scene == trailer.Scene && Vector3.Distance(truck.Place, trailer.Place) < AtHitch;

    void Give(Vehicle trailer, Citizen? host)
    {
        trailer.Host = host;
        trailer.Tell(update => update.NetProxyInfo = new NetProxyProto { HostEntity = host?.Entity ?? 0 });
        if (host != null && !towed.Contains(trailer))
            towed.Add(trailer);
    }
}
