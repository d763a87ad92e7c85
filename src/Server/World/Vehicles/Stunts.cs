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

    readonly Shelf<GASProto> counts;
    readonly Dictionary<ulong, double> last = [];
    readonly Dictionary<ulong, Budget> earnings = [];

    public Stunts(GameServer server) : base(server)
    {
        counts = new(server.Database, "stunts");
        Answer(SceneCmd.UploadGameEvent, Count);
    }

    internal override void Leave(Citizen citizen) => last.Remove(citizen.Role.Id);

    internal double CountOf(ulong role, GameEvent what) =>
        counts.Find(role)?.AttributeList.Find(count => count.Key == (int)what)?.CurrentValue ?? 0;

    void Count(Citizen citizen, UploadGameEventReq stunt)
    {
        var now = Universe.Now;
        if (stunt.Event is not (GameEvent.EatTailpipeGas or GameEvent.Leap or GameEvent.PassBy)
            || citizen.Seat is not { Index: 0, Vehicle: var vehicle }
            || vehicle.Pace.Lately(now) * 3.6f < Slowest || last.TryGetValue(citizen.Role.Id, out var before) && now - before < Pause)
            return;
        last[citizen.Role.Id] = now;
        var all = counts.Find(citizen.Role.Id) ?? new GASProto();
        var count = all.AttributeList.Find(count => count.Key == (int)stunt.Event);
        if (count == null)
            all.AttributeList.Add(count = new AttributeProto { Key = (int)stunt.Event });
        count.CurrentValue++;
        counts.Put(citizen.Role.Id, all);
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
