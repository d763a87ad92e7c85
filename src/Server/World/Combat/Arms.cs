using Veyra.Protocol;

namespace Veyra.Server.World;

/// What somebody has on his belt: for each place the cell of his bag in which that weapon lies, and what he has fired lately.
sealed class Arms
{
    /// Seconds after a shot in which its hits may still come.
    const double Answers = 3;

    readonly List<(double Time, int Pellets)> shots = [];

    internal List<Cell> Cells { get; } = [];

    /// Spends what the weapon in his hand can fire.
    internal Budget? Rate { get; set; }

    /// Since when the magazine has been changed.
    internal double ReloadedAt { get; set; } = double.NegativeInfinity;

    internal bool HasFired { get; set; }

    /// At whom he aims; 0 for nobody.
    internal ulong Target { get; set; }

    internal void Remember(double now, int pellets)
    {
        shots.RemoveAll(shot => now - shot.Time > Answers);
        shots.Add((now, pellets));
    }

    /// Each hit answers a shot, and each shot as many as it has pellets.
    internal bool Answer(double now)
    {
        var shot = shots.FindIndex(shot => shot.Pellets > 0 && now - shot.Time <= Answers);
        if (shot < 0)
            return false;
        shots[shot] = shots[shot] with { Pellets = shots[shot].Pellets - 1 };
        return true;
    }
}
