using Veyra.Protocol;

namespace Veyra.Server.World;

/// Somebody who plays a mission, also while he is away.
sealed class RunPlayer(ulong role, string name, int team)
{
    internal event System.Action? Died;

    internal ulong Role => role;

    internal string Name => name;

    internal int Team => team;

    /// Null while his connection is lost.
    internal Citizen? Citizen { get; set; }

    internal double LostAt { get; set; }

    internal int Score { get; set; }

    internal int Rank { get; set; }

    /// Goods that his team has brought where they belong.
    internal int Delivered { get; set; }

    /// What it has earned him: in hundredths, and experience.
    internal int Money { get; set; }

    internal int Exp { get; set; }

    /// Milliseconds that he took, for who keeps best times.
    internal long Time { get; set; }

    /// And what he has needed at best.
    internal int Best { get; set; }

    /// And hasn't woken up yet.
    internal bool HasDied { get; set; }

    internal bool IsHere => Citizen is { Vitals.IsDead: false };

    internal Vector3 Place => Citizen!.Seat?.Vehicle.Place ?? Citizen.Role.Place;

    internal void Die(Harm harm)
    {
        HasDied = true;
        Died?.Invoke();
    }

    internal void Push<T>(Command<T> what, T message) where T : PbObj => Citizen?.Session.Push(what, message);
}
