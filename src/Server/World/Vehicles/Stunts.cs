using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// Counts three stunts of drivers: leaps, near misses, and driving close behind another vehicle's exhaust. Pays a little for the first two.
/// </summary>
sealed class Stunts : Feature
{
    /// <summary>Minimum time in seconds between two stunts.</summary>
    const double Pause = 0.5;

    /// <summary>Minimum speed in kilometres an hour for a stunt to count.</summary>
    const float Slowest = 10;

    /// <summary>Pay for a leap, in hundredths of a yuan.</summary>
    const int Leap = 2_00;

    /// <summary>Pay for a near miss, in hundredths of a yuan.</summary>
    const int NearMiss = 50;

    /// <summary>Maximum pay in one period, in hundredths of a yuan.</summary>
    const int Most = 20_00;

    /// <summary>Length of the period in seconds.</summary>
    const int Period = 600;

    readonly Shelf<StuntCounts> counts;
    readonly Dictionary<ulong, double> last = [];

    /// <summary>Limits the pay for stunts, in hundredths of a yuan for each role.</summary>
    readonly Budgets<ulong> earnings;

    public Stunts(GameServer server) : base(server)
    {
        counts = new(server.Database, "stunts");
        earnings = new(server.Clock, (double)Most / Period, Period);
        Answer(SceneCmd.UploadGameEvent, Count);
    }

    internal override void Leave(Citizen citizen) => last.Remove(citizen.Role.Id);

    internal StuntCounts CountsOf(ulong role) => counts.Find(role) ?? new StuntCounts(0, 0, 0);

    void Count(Citizen citizen, UploadGameEventReq stunt)
    {
        var now = Universe.Now;
        if (stunt.Event is not (GameEvent.EatTailpipeGas or GameEvent.Leap or GameEvent.PassBy)
            || citizen.Seat is not { Index: 0, Vehicle: var vehicle }
            || vehicle.Pace.Lately(now) * 3.6f < Slowest || last.TryGetValue(citizen.Role.Id, out var before) && now - before < Pause)
            return;
        last[citizen.Role.Id] = now;
        var all = CountsOf(citizen.Role.Id);
        counts.Put(citizen.Role.Id, stunt.Event switch
        {
            GameEvent.Leap => all with { Leaps = all.Leaps + 1 },
            GameEvent.PassBy => all with { NearMisses = all.NearMisses + 1 },
            _ => all with { Exhausts = all.Exhausts + 1 },
        });
        if (stunt.Event == GameEvent.EatTailpipeGas)
            return;
        var price = stunt.Event == GameEvent.Leap ? Leap : NearMiss;
        if (earnings.Spend(citizen.Role.Id, price))
            Server.Features.Get<Ledger>().Earn(citizen, price);
    }
}
