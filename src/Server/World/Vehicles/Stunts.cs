using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Leaps and near misses of drivers. They are counted, and earn a little; to breathe another car's exhaust earns nothing.
sealed class Stunts : Feature
{
    /// Seconds from one to the next, and kilometres an hour that one drives at least.
    const double Pause = 0.5;
    const float Slowest = 10;

    /// Hundredths: for a leap, for a near miss, and for all in so many seconds.
    const int Leap = 2_00, NearMiss = 50, Most = 20_00, Period = 600;

    readonly Shelf<StuntCounts> counts;
    readonly Dictionary<ulong, double> last = [];
    readonly Dictionary<ulong, Budget> earnings = [];

    public Stunts(GameServer server) : base(server)
    {
        counts = new(server.Database, "stunts");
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
        // A role's budget outlasts its logins: coming back earns nothing.
        if (!earnings.TryGetValue(citizen.Role.Id, out var earned))
            earnings[citizen.Role.Id] = earned = new Budget(Server.Clock, (double)Most / Period, Period);
        var price = stunt.Event == GameEvent.Leap ? Leap : NearMiss;
        if (earned.Spend(price))
            Server.Features.Get<Ledger>().Earn(citizen, price);
    }
}
