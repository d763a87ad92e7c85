using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>A player of a mission. Stays in it while the connection is lost.</summary>
sealed class RunPlayer(ulong role, string name, int team)
{
    internal event System.Action? Died;

    internal ulong Role => role;

    internal string Name => name;

    internal int Team => team;

    /// <summary>Null while the connection is lost, or before the player has loaded the scene.</summary>
    internal Citizen? Citizen { get; set; }

    /// <summary>Time on the server's clock, in seconds, since which Citizen is null.</summary>
    internal double LostAt { get; set; }

    /// <summary>
    /// Tells whether the player has lost the connection a moment ago and may still return to the same seat. The time is in seconds on the
    /// server's clock.
    /// </summary>
    internal bool IsMissed(double now) => Citizen == null && now - LostAt <= Vehicles.Patience;

    internal int Score { get; set; }

    internal int Rank { get; set; }

    /// <summary>Number of deliveries that the player's team has made in time.</summary>
    internal int Delivered { get; set; }

    /// <summary>Money that the player has earned with this mission, in hundredths of a yuan.</summary>
    internal int Money { get; set; }

    /// <summary>Experience that the player has earned with this mission.</summary>
    internal int Exp { get; set; }

    /// <summary>Time in milliseconds in which the player has finished; 0 before that.</summary>
    internal long Time { get; set; }

    /// <summary>Best time of the player for this mission, in milliseconds; 0 if there is none.</summary>
    internal int Best { get; set; }

    /// <summary>True from the player's death until the player is back in play.</summary>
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
