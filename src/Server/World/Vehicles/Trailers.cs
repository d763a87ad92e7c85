using Veyra.Protocol;

namespace Veyra.Server.World;

/// Trailers: vehicles without a seat. Whoever tows one moves it, however near others stand.
sealed class Trailers(GameServer server) : Feature(server)
{
    /// Metres from the middle of a vehicle to the coupling of what hangs on it.
    const float AtHitch = 5;

    /// In frames: so often it is looked whether they still hang there.
    const int LookInterval = 15;

    readonly List<Vehicle> towed = [];
    int frame;

    /// He says where it is. True when it hangs on what he drives.
    internal bool Take(Citizen citizen, Vehicle trailer)
    {
        if (trailer.Seats.Length > 0 || !IsTowing(citizen, trailer) || trailer.Host is { } other && other != citizen && IsTowing(other, trailer))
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

    static bool IsTowing(Citizen citizen, Vehicle trailer) => citizen.Session.Citizen == citizen && citizen.Seat is { Index: 0, Vehicle: var truck }
        && truck.Scene == trailer.Scene && Vector3.Distance(truck.Place, trailer.Place) < AtHitch;

    void Give(Vehicle trailer, Citizen? host)
    {
        trailer.Host = host;
        trailer.Tell(update => update.NetProxyInfo = new NetProxyProto { HostEntity = host?.Entity ?? 0 });
        if (host != null && !towed.Contains(trailer))
            towed.Add(trailer);
    }
}
