using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>The weapons on a player's belt, and the latest shots. Each place on the belt refers to a cell of the bag.</summary>
sealed class Arms
{
    /// <summary>Seconds after a shot in which its hits may arrive.</summary>
    const double Answers = 3;

    readonly List<(double Time, int Pellets)> shots = [];

    internal List<Cell> Cells { get; } = [];

    /// <summary>Limits the rate of fire of the weapon in the hand.</summary>
    internal Budget? Rate { get; set; }

    /// <summary>Time of the last reload, in seconds on the server's clock.</summary>
    internal double ReloadedAt { get; set; } = double.NegativeInfinity;

    /// <summary>True if there were shots since the state of the weapons was stored in the bag.</summary>
    internal bool HasFired { get; set; }

    /// <summary>Entity at which the player aims; 0 for none.</summary>
    internal ulong Target { get; set; }

    internal void Remember(double now, int pellets)
    {
        shots.RemoveAll(shot => now - shot.Time > Answers);
        shots.Add((now, pellets));
    }

    /// <summary>
    /// Matches a hit with an earlier shot. Each shot allows as many hits as it has pellets. Returns false if none is left.
    /// </summary>
    internal bool Answer(double now)
    {
        var shot = shots.FindIndex(shot => shot.Pellets > 0 && now - shot.Time <= Answers);
        if (shot < 0)
            return false;
        shots[shot] = shots[shot] with { Pellets = shots[shot].Pellets - 1 };
        return true;
    }
}
